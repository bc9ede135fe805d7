#pragma once

#include "banners/cards/WinScreenWidgetsProvidersRegistry.h"
#include "tournaments/TournamentsFacade.h"
#include "tournaments/reports/TournamentReports.h"

#include <functional>
#include <memory>

namespace tournaments {

/// What the screen after a level has to say of the tournament: an invitation, or how far the player has come.
/// The settings choose between the two.
class TournamentCards final : public banners::IWidgetsProvider {
public:
    using Open = std::function<void(CardKind from)>;

    TournamentCards(TournamentsFacade& tournaments, Open open);

    std::vector<banners::WidgetData> GetWidgetsData(gameplay::GameMode) override;

private:
    TournamentsFacade& _tournaments;
    Open _open;
};

}  // namespace tournaments
