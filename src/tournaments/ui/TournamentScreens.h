#pragma once

#include "core/container/Service.h"
#include "engine/run/Routine.h"
#include "services/deeplinks/DeeplinkHandler.h"
#include "services/features/Feature.h"
#include "tournaments/TournamentsFacade.h"
#include "tournaments/ui/TournamentBanner.h"
#include "tournaments/ui/TournamentCards.h"
#include "tournaments/ui/Visit.h"

#include <optional>
#include <string>

namespace tournaments {

/// All visible parts of the feature: banner, cards, popups and windows. It also chooses the window for the
/// tournament's present state.
class TournamentScreens final : public core::Service<TournamentsFacade>,
                                public services::IDeeplinkController {
public:
    /// Opens the calibration, the standings or the result, whichever the player should see now. `from` is for
    /// analytics: the screen where the player was, or "deeplink". Returns false if nothing was opened.
    bool Open(const std::string& from) { return Open(Visit{_tournaments, from}); }
    /// The same, for another screen of the game that moves to the tournament in its own way.
    /// `returnToWinScreen`: the back button leads to the screen after a level, not to the menu.
    bool OpenLeaderboardWithClientTransition(
        std::shared_ptr<ui::IWindowTransition> transition, bool returnToWinScreen);
    bool TryOpenDeeplink(const std::string& deeplink) override;

private:
    void Start(TournamentsFacade& tournaments) override;
    bool Open(const Visit& visit, const ui::Callback& beforeScreen = {});
    void OpenFromBanner();
    void OpenFromCard(CardKind card);
    void OpenScreen(const Visit& visit, const StandingsState& standings);
    void AskFirst(const Visit& visit);

    TournamentsFacade* _tournaments = nullptr;  // exists longer than this object; the container owns both
    std::optional<TournamentBanner> _banner;
    std::optional<TournamentCards> _cards;
    engine::RoutineHandle _asking;  // the request behind the loading screen
    services::Feature _game;        // what this object adds to the game; last, so that it is removed first
};

}  // namespace tournaments
