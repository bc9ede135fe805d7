#include "services/features/DummyFeatures.h"
#include "shell/features/Features.h"
#include "tournaments/TournamentsFacade.h"
#include "tournaments/ui/TournamentScreens.h"

namespace shell {

void JoinTournaments(core::ContextBase& game) {
    using services::ITournamentsFacade;
    using tournaments::TournamentsFacade;
    const auto settings = SettingsOf<tournaments::TournamentsSettings>("tournaments");
    if (!settings) {
        game.Bind<ITournamentsFacade>(std::make_unique<services::DummyTournamentsFacade>());
        return;
    }
    game.Bind<ITournamentsFacade, TournamentsFacade>(std::make_unique<TournamentsFacade>(settings));
    game.Bind(std::make_unique<tournaments::TournamentScreens>());
}

}  // namespace shell
