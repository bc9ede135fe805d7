#include "banners/gallery/Showcase.h"

#include "shell/features/Features.h"

namespace shell {

void JoinShowcase(core::ContextBase& game) {
    if (const auto settings = SettingsOf<banners::ShowcaseSettings>("showcase")) {
        game.Bind(std::make_unique<banners::Showcase>(settings));
    }
}

}  // namespace shell
