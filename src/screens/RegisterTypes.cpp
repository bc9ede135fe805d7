#include "screens/RegisterTypes.h"

#include "engine/data/Types.h"
#include "screens/game/ArrowCounterContent.h"
#include "screens/game/BesideSheet.h"
#include "screens/game/GameWindowView.h"
#include "screens/game/GridToggleContent.h"
#include "screens/game/HintContent.h"
#include "screens/game/LivesContent.h"
#include "screens/game/TutorialContent.h"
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
#include "screens/win/WinScreenRays.h"
#include "screens/win/WinScreenView.h"

namespace screens {

void RegisterTypes() {
    engine::Types()
        .Add<AboutWindowController,
            BesideSheet,
            BottomPopupAnimation,
            CursorView,
            FeedbackWindowController,
            GameTapView,
            GameWindowAppearAnimatedElement,
            GameWindowArrowCounterContentController,
            GameWindowArrowCounterContentView,
            GameWindowFadeInAnimatedElement,
            GameWindowGridToggleController,
            GameWindowHintController,
            GameWindowLivesContentController,
            GameWindowLivesContentView,
            GameWindowTapContentController,
            GameWindowTapContentView,
            GameWindowTutorialContentController,
            GameWindowTutorialContentView,
            GameWindowView,
            LegacySettingsWindowController,
            MainMenuLayout,
            MainMenuWindowView,
            OptionsWindowController,
            RateUsFilteredWindowController,
            RateUsWindowController,
            RewardedAdButton,
            RewardedPanel,
            RewardedPopupVc,
            RewardedSpecialButtonSample,
            SettingsCards,
            SettingsEntries,
            SettingsWindowController,
            SplashWindowView,
            WinScreenAnimator,
            WinScreenBackgroundController,
            WinScreenContent,
            WinScreenWays,
            WinScreenLayoutElementGamePreviewArea,
            WinScreenRays,
            WinScreenScroll,
            WinScreenView>();
}

}  // namespace screens
