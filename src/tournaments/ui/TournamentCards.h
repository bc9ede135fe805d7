#pragma once

#include "banners/cards/WinScreenWidgetsProvidersRegistry.h"
#include "tournaments/TournamentsFacade.h"
#include "tournaments/reports/TournamentReports.h"

#include <functional>
#include <string>

namespace tournaments {

/// The tournament's card on the screen after a level: an invitation, or the player's progress. The settings
/// choose between the two.
class TournamentCards final : public banners::IWidgetsProvider {
public:
    using Open = std::function<void(CardKind from)>;

    TournamentCards(TournamentsFacade& tournaments, Open open);

    std::vector<banners::WidgetData> GetWidgetsData(gameplay::GameMode) override;

private:
    /// An invitation vanishes with its tournament. A card with the player's progress only loses its button.
    void FollowTournament();

    TournamentsFacade& _tournaments;
    Open _open;
    std::string _tournament;  // the tournament of the last invitation; empty if it has vanished
    banners::QuellWidgetId _card;
};

}  // namespace tournaments
