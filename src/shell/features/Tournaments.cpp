#include "services/features/DummyFeatures.h"
#include "shell/features/Features.h"

namespace shell {

void JoinTournaments(core::ContextBase& game) {
    game.Bind<services::ITournamentsFacade>(std::make_unique<services::DummyTournamentsFacade>());
}

}  // namespace shell
