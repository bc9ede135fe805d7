#include "gallery/features/Showcase.h"

#include "awards/state/AwardsManager.h"
#include "core/container/ProjectContext.h"
#include "gallery/features/MadeUpAwards.h"
#include "shell/features/Features.h"

namespace shell {

void JoinShowcase(core::ContextBase& game) {
    const auto settings = SettingsOf<gallery::ShowcaseSettings>("showcase");
    if (!settings) return;
    auto showcase = std::make_unique<gallery::Showcase>(settings);
    core::ProjectContext::AddCallback<awards::AwardsManager>(
        static_cast<const core::VInitializeBase&>(*showcase),
        [](awards::AwardsManager& player) {
            engine::Assets().Get<gallery::MadeUpAwards>("showcase/awards")->GiveTo(player);
        },
        core::Readiness::Bound);
    game.Bind(std::move(showcase));
}

}  // namespace shell
