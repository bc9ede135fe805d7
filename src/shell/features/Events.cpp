#include "services/features/DummyFeatures.h"
#include "shell/features/Features.h"

namespace shell {

void JoinEvents(core::ContextBase& game) {
    game.Bind<services::IEventsCoreFacade>(std::make_unique<services::DummyEventsCoreFacade>());
}

}  // namespace shell
