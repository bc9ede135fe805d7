#include "tournaments/ui/TournamentScreens.h"

#include "core/container/ProjectContext.h"
#include "engine/assets/Assets.h"
#include "engine/base/Log.h"
#include "engine/net/Reachability.h"
#include "platform/native/QuellDeeplink.h"
#include "services/modes/IGameScreens.h"
#include "tournaments/ui/CalibrationWindow.h"
#include "tournaments/ui/StandingsPanel.h"
#include "tournaments/ui/popups/Samples.h"
#include "tournaments/ui/popups/TournamentPopups.h"
#include "ui/popups/LoadingScreen.h"
#include "ui/sound/PlaybackController.h"
#include "ui/windows/IWindowsManager.h"
#include "ui/windows/Transitions.h"
#include "ui/windows/UiSceneSettings.h"

#include <algorithm>

namespace tournaments {

using core::ProjectContext;

namespace {

ui::IWindowsManager* Windows() {
    return ProjectContext::GetInstance<ui::IWindowsManager>();
}

/// Whether the player is on the calibration or the standings, maybe with a popup above them. If a link has
/// started the game with them, they may also be below the menu.
bool IsOpen() {
    if (!Windows()) return false;
    const auto all = Windows()->Ground().AllBelow<TournamentWindow>();
    return std::ranges::any_of(all, &TournamentWindow::IsShown);
}

}  // namespace

void TournamentScreens::Start(TournamentsFacade& tournaments) {
    SetInitialized();
    _tournaments = &tournaments;
    if (!tournaments.IsEnabled()) return;
    _banner.emplace(tournaments, [this] { OpenFromBanner(); });
    _cards.emplace(tournaments, [this](CardKind card) { OpenFromCard(card); });
    _game.AddTo<banners::WinScreenWidgetsProvidersRegistry>(*_cards);
    _game.AddWindows({services::ProjectScenes::Menu, services::ProjectScenes::Game},
        engine::Assets().Get<ui::UiSceneSettings>("tournaments/windows"));
    _game.AddPopups({.Changed = tournaments.Changed,
        .Show =
            [this](services::PopupPlace place) {
                const auto waiting = _tournaments->WaitingPopup(place);
                return waiting && Show(*_tournaments, *waiting);
            },
        .Turn = 2});
    _game.AddDeeplinks(*this);
    AddSamples(_game, tournaments);
}

bool TournamentScreens::TryOpenDeeplink(const std::string& deeplink) {
    const auto link = platform::QuellDeeplink::TryParseDeeplink(deeplink);
    if (!link || (link->Target != "tournaments" && link->Target != "universal")) return false;
    if (link->NamesParameterTwice) {
        engine::Log().Warning("a link names a parameter twice: " + deeplink);
        return false;
    }
    if (IsOpen()) return true;
    const StandingsState standings = _tournaments->Standings();
    if (standings.Phase == Phase::None || !standings.IsKnown()) return false;
    const bool isOpened = Open("deeplink");
    Analytics.Send("tournaments_deeplink", {link->Target, isOpened ? 1 : 0});
    if (isOpened) Analytics.Send("tournaments_deeplink_opened", {deeplink});
    return isOpened;
}

// ---- What the player sees now

bool TournamentScreens::Open(const Visit& visit, const ui::Callback& beforeScreen) {
    const StandingsState standings = _tournaments->Standings();
    if (!Windows() || standings.Phase == Phase::None || standings.Phase == Phase::Pending) return false;
    if (standings.Phase == Phase::Result) {
        _tournaments->AskForResult();
        const auto result = _tournaments->WaitingPopup(services::PopupPlace::MainScreen);
        if (!result) return false;
        services::Screens().NeedScreenBelow();
        return Show(*_tournaments, *result);
    }
    const bool isOver = standings.Phase == Phase::Over;
    if (engine::IsOffline() && (isOver || !standings.IsVisited)) {
        services::Screens().NeedScreenBelow();
        Tell(*_tournaments, Trouble::NoInternet);
        return true;
    }
    if (!isOver && beforeScreen) beforeScreen();
    if (!isOver && standings.IsKnown()) {
        OpenScreen(visit, standings);
    } else if (visit.AsksServer) {
        AskFirst(visit);
    } else {
        // The server was asked just now, but there are still no standings to show.
        Tell(*_tournaments, Trouble::SomethingWrong);
    }
    return true;
}

void TournamentScreens::OpenFromBanner() {
    Open({_tournaments, TopScreen()}, [this] {
        Analytics.Send(
            "tournaments_banner_click", {_tournaments->Standings().Name, ModuleVersion, "play", "tr_banner"});
    });
}

bool TournamentScreens::OpenLeaderboardWithClientTransition(
    std::shared_ptr<ui::IWindowTransition> transition, bool returnToWinScreen) {
    const Visit visit{.Tournaments = _tournaments,
        .From = TopScreen(),
        .IsBackToWinScreen = returnToWinScreen,
        .Transition = std::move(transition)};
    return Open(visit, [this] {
        Analytics.Send(
            "tournaments_screen_action", {_tournaments->Standings().Name, ModuleVersion, "close", "tr_game"});
    });
}

void TournamentScreens::OpenFromCard(CardKind card) {
    const StandingsState standings = _tournaments->Standings();
    if (!standings.IsOn()) return;
    if (engine::IsOffline() && !standings.IsVisited) return Tell(*_tournaments, Trouble::NoInternet);
    OpenScreen({.Tournaments = _tournaments,
                   .From = card == CardKind::progress ? "tr_progress" : "tr_promo",
                   .IsAfterLevel = true},
        standings);
}

void TournamentScreens::OpenScreen(const Visit& visit, const StandingsState& standings) {
    using ui::QuellTransitionType;
    if (IsOpen()) return;
    const auto& own = standings.Look.Windows;
    if (standings.LevelsToGo > 0) {
        Windows()->Open<CalibrationWindow>(visit, {.Transition = visit.Transition, .Windows = own});
    } else if (standings.Boards.empty()) {
        return;
    } else if (!visit.IsAfterLevel) {
        Windows()->Open<StandingsWindow>(visit, {.Transition = visit.Transition, .Windows = own});
    } else if (Windows()->IsTablet()) {
        Windows()->Open<StandingsPanel>(visit,
            {.IsPopup = true,
                .Transition = std::make_shared<ui::ModalWindowTransition>(
                    QuellTransitionType::Forward, ui::ModalOpenType::New),
                .Windows = own});
    } else {
        Windows()->Open<StandingsWindow>(visit,
            {.Transition = std::make_shared<ui::QuellTransition>(
                 QuellTransitionType::Forward, ui::QuellTransitionDirection::DownToUp),
                .Windows = own});
    }
}

/// Shows a loading screen until the server has answered. The player can go back meanwhile.
void TournamentScreens::AskFirst(const Visit& visit) {
    if (_asking.Running()) return;
    const auto goBack = [visit] {
        ui::Playback().PlaySound(ui::SoundType::button_click);
        visit.GoBack();
    };
    ui::QuellLoadingScreenData loading{.OnBackButtonClick = goBack,
        .OnClose =
            [this] {
                _tournaments->Refreshed.RemoveAll(*this);
                _asking.Stop();
            },
        .ScreenId = "quell_loading_screen",
        .NeedBackInvokeOnBackButtonClick = false};
    Windows()->Open<ui::LoadingScreen>(
        std::move(loading), {.Windows = _tournaments->Standings().Look.Windows});
    _asking = engine::Run(*this, [this, visit]() -> engine::Routine {
        constexpr engine::AtMost longest{60, "an answer about the tournament"};
        std::optional<bool> isFresh;
        _tournaments->Refreshed.Add(*this, [&isFresh](bool isNew) { isFresh = isNew; });
        const StandingsState standings = _tournaments->Standings();
        if (standings.Phase == Phase::Over) _tournaments->AskForResult();
        _tournaments->Refresh();
        const bool hasAnswer = co_await engine::Until([&] { return isFresh.has_value(); }, longest);
        _tournaments->Refreshed.RemoveAll(*this);
        visit.GoBack();
        Windows()->OpenNext(
            engine::Guard(*this, [this, visit, id = standings.Id, isFine = hasAnswer && *isFresh] {
                if (!isFine) return Tell(*_tournaments, Trouble::SomethingWrong);
                // The tournament is over, and its result has nothing to tell.
                if (_tournaments->Standings().Id != id) return;
                Visit next = visit;
                next.AsksServer = false;
                next.Transition = {};  // it belongs to the moment of the tap
                Open(next);
            }));
    });
}

}  // namespace tournaments
