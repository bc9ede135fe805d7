#include "proverb/ProverbFacade.h"
#include "shell/features/Features.h"

namespace shell {

/// The model for all these files. If the game calls a feature, the feature is bound under its interface in
/// `services/features`, and without settings a dummy takes its place.
void JoinProverb(core::ContextBase& game) {
    const auto settings = SettingsOf<proverb::ProverbSettings>("proverb");
    if (!settings) return;
    game.Bind(std::make_unique<proverb::ProverbFacade>(proverb::ProverbSetup{.Settings = settings}));
}

}  // namespace shell
