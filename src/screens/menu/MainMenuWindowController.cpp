#include "screens/menu/MainMenuWindowController.h"

#include "core/container/ProjectContext.h"
#include "core/runtime/Delays.h"
#include "engine/base/Singletons.h"
#include "engine/device/Device.h"
#include "gameplay/ErrorAnalytics.h"
#include "gameplay/records/GameProfileManager.h"
#include "gameplay/records/GameSaveRegistry.h"
#include "screens/settings/SettingsWindows.h"
#include "services/Constants.h"
#include "services/ads/CrossPromoManager.h"
#include "services/analytics/ScreenActions.h"
#include "services/features/IAwardsInitializer.h"
#include "services/features/NewsBadge.h"
#include "services/features/TabBarHelper.h"
#include "services/modes/NextLevel.h"
#include "ui/popups/QuellPopup.h"
#include "ui/sound/PlaybackController.h"

#include <algorithm>
#include <string>
#include <utility>

namespace screens {

using core::ProjectContext;
namespace Constants = services::Constants;

namespace {

/// Whether the menu was already shown since the game was started. The banners slide in only the first time.
struct MenuVisits {
    bool Any = false;
};

void Click(std::string_view screen, std::string_view action) {
    ui::Playback().PlaySound(ui::SoundType::button_click);
    services::ScreenAction::Send(screen, action);
}

}  // namespace

std::string MainMenuWindowController::ScreenId() const {
    return std::string(Constants::ScreenId::MainScreen);
}

void MainMenuWindowController::OnInit() {
    MainMenuWindowView& view = GetWindowView();
    view.StartButton().OnClick.Add(*this, &MainMenuWindowController::OnStartOrContinueClick);
    view.RestartButton().OnClick.Add(*this, &MainMenuWindowController::OnRestartClick);
    ProjectContext::GetInstance<services::TabBarHelper>()->Changed.Add(
        *this, &MainMenuWindowController::ShowBars);
    ShowProgress();
    // A scene without windows shows the same air as the menu. So the air stays if the menu is the first one.
    if (Manager().GetTop()) view.HideAir();
}

void MainMenuWindowController::ShowProgress() {
    using gameplay::GameMode;
    _hasGameInProgress = ProjectContext::GetInstance<gameplay::GameSaveRegistry>()
                             ->GetManager(GameMode::Default)
                             .HasSavedGame();
    const auto level = ProjectContext::GetInstance<gameplay::GameProfileManager>()->NextLevelNumber();

    MainMenuWindowView& view = GetWindowView();
    view.StartButton().Text().SetKey(
        _hasGameInProgress ? "main_screen_button_continue_game"_text : "main_screen_button_new_game"_text);
    view.StartButton().Note().SetKey("game_screen_level_nr"_text, {std::to_string(level)});
    view.RestartButton().GetNode().SetActive(_hasGameInProgress);
}

// Sets up the tabs and the buttons at the top. This is also needed each time the menu is shown, because the
// tab that has opened another window is still selected.
void MainMenuWindowController::ShowBars() {
    if (!HasView()) return;  // a feature may end after the menu
    auto& helper = *ProjectContext::GetInstance<services::TabBarHelper>();
    const auto tabs = helper.CreateAllButtons();
    GetWindowView().ShowTabs(tabs).Subscribe(
        [&helper](ui::TabBarButtonType type) { helper.HandleTabBarClick(type); },
        [] { ui::Playback().PlaySound(ui::SoundType::button_click); });

    using enum ui::NavBarButtonType;
    const auto& awards = *ProjectContext::GetInstance<services::IAwardsInitializer>();
    ui::NavBarController& bar = GetWindowView().NavBar();
    if (std::ranges::find(tabs, ui::TabBarButtonType::Me) != tabs.end()) {
        bar.SetButtons({});  // the Me tab leads to everything that these buttons would open
    } else if (awards.IsAwardsFeatureEnabled()) {
        bar.SetButtons({}, {Settings, TrophyRoom});
    } else {
        bar.SetButtons({}, {Settings});
    }
    services::NewsBadge::AddTo(bar);
    bar.Subscribe([this](ui::NavBarButtonType type) {
        if (type == TrophyRoom) {
            ui::Playback().PlaySound(ui::SoundType::button_click);
            return ProjectContext::GetInstance<services::IAwardsInitializer>()->OpenWindow(Manager());
        }
        OpenOptions(Manager(), Constants::ScreenId::MainScreen);
    });
}

void MainMenuWindowController::OnShow(bool playAnimation, ui::Callback onComplete) {
    ShowBars();
    _popups.emplace(services::PopupPlace::MainScreen);
    const bool isFirst = !std::exchange(engine::Singleton<MenuVisits>().Any, true);
    GetWindowView().IsFirstVisit = isFirst;
    if (!isFirst || !playAnimation) {
        GetWindowView().Banners().Start(false);
        return AbstractWindowController::OnShow(playAnimation, std::move(onComplete));
    }
    AbstractWindowController::OnShow(true, [this, onComplete = std::move(onComplete)] {
        GetWindowView().Banners().Start(true);
        if (onComplete) onComplete();
    });
}

void MainMenuWindowController::OnSubscribe() {
    ShowProgress();  // the player may have deleted the saved level in the settings
    GetWindowView().Banners().SetTakesInput(true);
    _offers = core::DelayFrames(*this, [this] { ShowPopUps(); });
}

void MainMenuWindowController::OnEscape() {
    engine::Device().SetBackground(true);
}

void MainMenuWindowController::ShowPopUps() {
    auto& crossPromo = *ProjectContext::GetInstance<services::CrossPromoManager>();
    if (_popups->TryShowPopUp()) {
        crossPromo.DoNotShowInThisSession();
        return;
    }
    _popups->Subscribe();
    _isReadyForCrossPromo = true;
    crossPromo.TryShowCrossPromo();
}

void MainMenuWindowController::OnUnsubscribe() {
    _offers.Stop();
    if (_popups) _popups->Unsubscribe();
    if (HasView()) GetWindowView().Banners().SetTakesInput(false);
    _isReadyForCrossPromo = false;
}

void MainMenuWindowController::OnHide(bool playAnimation, ui::Callback onComplete) {
    _popups.reset();
    AbstractWindowController::OnHide(playAnimation, [this, onComplete = std::move(onComplete)] {
        if (HasView()) GetWindowView().Banners().Stop();
        if (onComplete) onComplete();
    });
}

void MainMenuWindowController::OnStartOrContinueClick() {
    Click(Constants::ScreenId::MainScreen, _hasGameInProgress ? "continue_game" : "new_game");
    StartGame(!_hasGameInProgress,
        _hasGameInProgress ? Constants::AdsPlacements::GameContinueInterstitial
                           : Constants::AdsPlacements::GameStartInterstitial);
}

void MainMenuWindowController::OnRestartClick() {
    Click(Constants::ScreenId::MainScreen, "restart_game");
    const auto close = [&windows = Manager()] { windows.Close<ui::QuellPopupController>(); };
    Manager().Open<ui::QuellPopupController>(
        {.TitleKey = "restart_popup_title"_text,
            .TextKey = "restart_popup_body"_text,
            .ScreenId = std::string(Constants::ScreenId::RestartPopup),
            .Button1Data = {"main_screen_button_restart_game"_text,
                [] {
                    Click(Constants::ScreenId::RestartPopup, "restart");
                    StartGame(true, Constants::AdsPlacements::GameStartInterstitial);
                }},
            .Button2Data = ui::QuellPopupButtonData{"common_cancel"_text,
                [close] {
                    Click(Constants::ScreenId::RestartPopup, "cancel");
                    close();
                }},
            .BackButtonClick = close},
        {.IsPopup = true});
}

void MainMenuWindowController::StartGame(bool clearProgress, std::string_view interstitialPlacement) {
    const auto started = services::StartNextLevel(clearProgress, interstitialPlacement);
    if (started) return;
    gameplay::ErrorAnalytics::SendHandledException("MainMenuWindowController",
        platform::HandledExceptionReason::no_data,
        "StartOrContinueGame",
        started.Fault());
}

}  // namespace screens
