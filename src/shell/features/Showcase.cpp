#include "banners/gallery/Showcase.h"

#include "awards/gallery/MadeUpAwards.h"
#include "awards/state/AwardsManager.h"
#include "core/container/ProjectContext.h"
#include "shell/features/Features.h"

namespace shell {

void JoinShowcase(core::ContextBase& game) {
    const auto settings = SettingsOf<banners::ShowcaseSettings>("showcase");
    if (!settings) return;
    auto showcase = std::make_unique<banners::Showcase>(settings);
    core::ProjectContext::AddCallback<awards::AwardsManager>(
        static_cast<const core::VInitializeBase&>(*showcase),
        [](awards::AwardsManager& player) {
            engine::Assets().Get<awards::MadeUpAwards>("showcase/awards")->GiveTo(player);
        },
        core::Until::Bound);
    game.Bind(std::move(showcase));
}

}  // namespace shell
