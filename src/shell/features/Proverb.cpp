#include "proverb/ProverbFacade.h"
#include "shell/features/Features.h"

namespace shell {

/// The pattern for all of them. A feature that the game asks for something is bound under its interface in
/// `services/features`, and a dummy in its place when there are no settings.
void JoinProverb(core::ContextBase& game) {
    const auto settings = SettingsOf<proverb::ProverbSettings>("proverb");
    if (!settings) return;
    game.Bind(std::make_unique<proverb::ProverbFacade>(proverb::ProverbSetup{.Settings = settings}));
}

}  // namespace shell
