#include "screens/RegisterTypes.h"

#include "engine/data/Types.h"
#include "screens/game/GameWindowView.h"
#include "screens/menu/MainMenuLayout.h"
#include "screens/menu/MainMenuWindowView.h"
#include "screens/rateus/FeedbackWindow.h"
#include "screens/rateus/RateUsFilteredWindow.h"
#include "screens/rateus/RateUsWindow.h"
#include "screens/rewarded/RewardedPopup.h"
#include "screens/rewarded/RewardedSpecialButtonSample.h"
#include "screens/settings/SettingsCards.h"
#include "screens/settings/SettingsEntry.h"
#include "screens/settings/SettingsWindows.h"
#include "screens/splash/SplashWindow.h"
#include "screens/win/WinScreenLayout.h"
#include "screens/win/WinScreenView.h"

namespace screens {

void RegisterTypes() {
    auto& types = engine::Types();
    types.Add<AboutWindowController>("AboutWindowController");
    types.Add<BottomPopupAnimation>("BottomPopupAnimation");
    types.Add<CursorView>("CursorView");
    types.Add<FeedbackWindowController>("FeedbackWindowController");
    types.Add<GameTapView>("GameTapView");
    types.Add<GameWindowAppearAnimatedElement>("GameWindowAppearAnimatedElement");
    types.Add<GameWindowArrowCounterContentView>("GameWindowArrowCounterContentView");
    types.Add<GameWindowLivesContentView>("GameWindowLivesContentView");
    types.Add<GameWindowTapContentView>("GameWindowTapContentView");
    types.Add<GameWindowTutorialContentView>("GameWindowTutorialContentView");
    types.Add<GameWindowView>("GameWindowView");
    types.Add<LegacySettingsWindowController>("LegacySettingsWindowController");
    types.Add<MainMenuLayout>("MainMenuLayout");
    types.Add<MainMenuWindowView>("MainMenuWindowView");
    types.Add<OptionsWindowController>("OptionsWindowController");
    types.Add<RateUsFilteredWindowController>("RateUsFilteredWindowController");
    types.Add<RateUsWindowController>("RateUsWindowController");
    types.Add<RewardedAdButton>("RewardedAdButton");
    types.Add<RewardedPanel>("RewardedPanel");
    types.Add<RewardedPopupVc>("RewardedPopupVc");
    types.Add<RewardedSpecialButtonSample>("RewardedSpecialButtonSample");
    types.Add<SettingsCards>("SettingsCards");
    types.Add<SettingsEntries>("SettingsEntries");
    types.Add<SettingsWindowController>("SettingsWindowController");
    types.Add<SplashWindowView>("SplashWindowView");
    types.Add<TooltipView>("TooltipView");
    types.Add<WinScreenAnimator>("WinScreenAnimator");
    types.Add<WinScreenBackgroundController>("WinScreenBackgroundController");
    types.Add<WinScreenContent>("WinScreenContent");
    types.Add<WinScreenLayoutElementGamePreviewArea>("WinScreenLayoutElementGamePreviewArea");
    types.Add<WinScreenScroll>("WinScreenScroll");
    types.Add<WinScreenView>("WinScreenView");
}

}  // namespace screens
