#pragma once

#include "banners/cards/WinScreenWidgetsProvidersRegistry.h"
#include "tournaments/TournamentsFacade.h"
#include "tournaments/reports/TournamentReports.h"

#include <functional>
#include <memory>
#include <string>

namespace tournaments {

/// What the screen after a level has to say of the tournament: an invitation, or how far the player has come.
/// The settings choose between the two.
class TournamentCards final : public banners::IWidgetsProvider {
public:
    using Open = std::function<void(CardKind from)>;

    TournamentCards(TournamentsFacade& tournaments, Open open);

    std::vector<banners::WidgetData> GetWidgetsData(gameplay::GameMode) override;

private:
    /// A card goes with its tournament. The next one has its own.
    void FollowTournament();

    TournamentsFacade& _tournaments;
    Open _open;
    std::string _tournament;  // whose card was given last; empty: it has gone
    banners::QuellWidgetId _card;
};

}  // namespace tournaments
