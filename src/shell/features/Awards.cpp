#include "services/features/DummyFeatures.h"
#include "shell/features/Features.h"

namespace shell {

void JoinAwards(core::ContextBase& game) {
    game.Bind<services::IAwardsInitializer>(std::make_unique<services::DummyAwardsInitializer>());
}

}  // namespace shell
