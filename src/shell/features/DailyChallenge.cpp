#include "services/features/DummyFeatures.h"
#include "shell/features/Features.h"

namespace shell {

void JoinDailyChallenge(core::ContextBase& game) {
    game.Bind<services::IDailyChallengeFacade>(std::make_unique<services::DummyDailyChallengeFacade>());
}

}  // namespace shell
