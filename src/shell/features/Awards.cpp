#include "awards/AwardsFacade.h"
#include "core/data/StoredPrefsDataProvider.h"
#include "services/features/DummyFeatures.h"
#include "shell/features/Features.h"

namespace shell {

void JoinAwards(core::ContextBase& game) {
    const auto settings = SettingsOf<awards::AwardsManagerSettings>("awards");
    if (!settings) {
        game.Bind<services::IAwardsInitializer>(std::make_unique<services::DummyAwardsInitializer>());
        return;
    }
    game.Bind<services::IAwardsInitializer, awards::AwardsFacade>(
        std::make_unique<awards::AwardsFacade>(awards::AwardsSetup{
            .Settings = settings,
            .Started =
                [&game](awards::AwardsFacade& facade) {
                    game.Bind(facade.Manager());
                    game.Bind(facade.Pictures());
                },
            .DataProvider =
                settings->AsksOnlyForNews ? std::make_shared<core::StoredPrefsDataProvider>() : nullptr,
        }));
}

}  // namespace shell
