#include "dailychallenge/DailyChallengeFacade.h"
#include "services/features/DummyFeatures.h"
#include "shell/features/Features.h"

namespace shell {

void JoinDailyChallenge(core::ContextBase& game) {
    using dailychallenge::DailyChallengeFacade;
    using services::IDailyChallengeFacade;
    const auto settings = SettingsOf<dailychallenge::DailyChallengeSettings>("dailychallenge");
    if (!settings) {
        game.Bind<IDailyChallengeFacade>(std::make_unique<services::DummyDailyChallengeFacade>());
        return;
    }
    game.Bind<IDailyChallengeFacade, DailyChallengeFacade>(std::make_unique<DailyChallengeFacade>(settings));
}

}  // namespace shell
