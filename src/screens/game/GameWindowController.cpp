#include "screens/game/GameWindowController.h"

#include "core/container/ProjectContext.h"
#include "core/runtime/ScreenUtils.h"
#include "core/storage/LocalStorage.h"
#include "engine/base/Singletons.h"
#include "engine/input/Input.h"
#include "gameplay/board/GameController.h"
#include "platform/ads/BannerRectHandler.h"
#include "platform/ads/IAdsManager.h"
#include "platform/native/IQuellAppController.h"
#include "screens/game/TutorialContent.h"
#include "screens/settings/SettingsWindows.h"
#include "services/Constants.h"
#include "services/ads/OnProgressInterManager.h"
#include "services/analytics/GameAnalyticsController.h"
#include "services/analytics/GameAnalyticsTimeController.h"
#include "services/features/NewsBadge.h"
#include "services/modes/IGameModeController.h"
#include "services/modes/IGameModeStrategy.h"
#include "services/modes/NextLevel.h"
#include "services/scenes/GlobalFade.h"
#include "ui/windows/InputLocker.h"

#include <cmath>
#include <utility>

namespace screens {

using core::ProjectContext;
using services::OnProgressInterFreezeFlags;
using services::Constants::ScreenId::GameScreen;

namespace {

// Remembers that the ads service knows the place for banner ads on the screen. It must be told only once.
struct BannerPlace {
    bool IsKnown = false;
};

services::OnProgressInterManager& Interstitials() {
    return *ProjectContext::GetInstance<services::OnProgressInterManager>();
}

}  // namespace

std::string GameWindowController::ScreenId() const {
    return std::string(GameScreen);
}

void GameWindowController::OnInit() {
    _levelTimer.Tick.Add(*this, [this](float seconds) { _game->LevelTime = seconds; });
    Interstitials().StartTimer();
    Interstitials().SetTimerFreezeFlag(OnProgressInterFreezeFlags::GameWindowNotOnTop, true);
    ProjectContext::GetInstance<platform::IQuellAppController>()->AppStateChanged.Add(
        *this, &GameWindowController::OnAppStateChanged);
    core::ProjectContext::AddCallback<core::LocalStorage>(*this, [this](core::LocalStorage& storage) {
        storage.UserDataRemoved.Add(*this, [this] { _isOfAnotherPlayer = true; });
    });
}

void GameWindowController::Open(std::shared_ptr<gameplay::IGameData> game) {
    _game = std::move(game);
    auto& mode = services::Modes().Current();
    mode.OnLevelStarted(_game, *this);
    GameWindowView& view = GetWindowView();
    view.NavBar().SetButtons({ui::NavBarButtonType::LeftArrowBack}, {ui::NavBarButtonType::Settings});
    services::NewsBadge::AddTo(view.NavBar());
    view.SetHeader(mode.GetLevelTitle(), mode.GetLevelSubtitleKey());
    ProjectContext::GetInstance<gameplay::GameController>()->InitializeView(view.Board(), *this);
}

// Whether the last heart was just lost. The player can't leave the level then, because the offer of new
// hearts would open on the next screen.
bool GameWindowController::IsLosing() const {
    return ProjectContext::GetInstance<gameplay::GameController>()->IsLosing();
}

// ---- When the window comes to the top, and when another one covers it

void GameWindowController::OnSubscribe() {
    GameWindowView& view = GetWindowView();
    view.NavBar().Subscribe([this](ui::NavBarButtonType type) {
        if (type != ui::NavBarButtonType::Settings) return Back();
        if (!IsLosing()) OpenOptions(Manager());
    });
    view.Board().Subscribe();
    ShowBanner();
    _levelTimer.Start();
    Interstitials().SetTimerFreezeFlag(OnProgressInterFreezeFlags::GameWindowNotOnTop, false);
    // The player has deleted all data in the settings while this level was open. So the next level is chosen
    // as for a new player.
    if (std::exchange(_isOfAnotherPlayer, false)) (void)services::StartNextLevel(true, {});
}

void GameWindowController::OnUnsubscribe() {
    if (HasView()) {
        GetWindowView().NavBar().Unsubscribe();
        GetWindowView().Board().Unsubscribe();
    }
    if (auto* ads = ProjectContext::GetInstance<platform::IAdsManager>()) ads->HideBanner();
    _levelTimer.Pause();
    Interstitials().SetTimerFreezeFlag(OnProgressInterFreezeFlags::GameWindowNotOnTop, true);
}

void GameWindowController::ContinueGame() {
    ShowBanner();
    _levelTimer.Start();
}

void GameWindowController::OnAppStateChanged(platform::QuellAppState state) {
    if (state == platform::QuellAppState::background) {
        _levelTimer.Pause();
    } else if (IsSubscribed()) {
        _levelTimer.Start();
    }
}

void GameWindowController::ShowBanner() {
    auto* ads = ProjectContext::GetInstance<platform::IAdsManager>();
    // If the level starts over, this window closes at once, and a banner ad would only flash.
    if (!ads || !IsOnScreen() || services::GlobalFade::IsCovering()) return;
    const bool isKnown = std::exchange(engine::Singleton<BannerPlace>().IsKnown, true);
    if (!isKnown && !core::ScreenUtils::IsTablet()) {
        GetWindowView().GetNode().Below<platform::BannerRectHandler>()->Apply(*ads);
    }
    ads->ShowBanner(platform::QuellBannerPosition::bottom,
        std::string(services::Constants::AdsPlacements::GameScreenBanner),
        static_cast<int>(std::ceil(core::ScreenUtils::SafeArea().Y)));
}

// ---- Leaving the level

void GameWindowController::Back() {
    const auto& lessons = *GetWindowView().GetNode().Below<GameWindowTutorialContentController>();
    if (IsLosing() || lessons.IsUiBlocked() || services::IsScreenBeingLeft()) return;
    engine::Input().CancelAll();  // a finger that still lies on the board could cost the last heart
    ProjectContext::GetInstance<services::GameAnalyticsController>()->SendQuit();
    // The next screen may open in this scene. The time there isn't the level's.
    ProjectContext::GetInstance<services::GameAnalyticsTimeController>()->Unload();
    _levelTimer.Reset(false);
    ui::LockedClick(*this, GameScreen, [this] {
        auto& mode = services::Modes().Current();
        GetWindowView().SinkInto(mode.GetResultLook().Feature);
        mode.OnGameScreenBackClick(*_game);
    });
}

void GameWindowController::OnUnload() {
    if (auto* interstitials = ProjectContext::TryGetInstance<services::OnProgressInterManager>()) {
        interstitials->DisableTimer();
    }
    _levelTimer.Pause();
}

}  // namespace screens
