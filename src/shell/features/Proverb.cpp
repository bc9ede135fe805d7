#include "proverb/ProverbFacade.h"
#include "shell/features/Features.h"

namespace shell {

/// The model for all files in this folder. If the game itself calls a feature, the feature is bound under its
/// interface in `services/features`, and a dummy takes its place if there are no settings.
void JoinProverb(core::ContextBase& game) {
    const auto settings = SettingsOf<proverb::ProverbSettings>("proverb");
    if (!settings) return;
    game.Bind(std::make_unique<proverb::ProverbFacade>(proverb::ProverbSetup{.Settings = settings}));
}

}  // namespace shell
