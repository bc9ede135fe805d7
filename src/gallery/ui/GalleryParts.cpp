#include "gallery/ui/GalleryParts.h"

#include "core/localization/LocalizationController.h"
#include "core/localization/SdfFontsController.h"
#include "engine/input/Button.h"
#include "ui/themes/ThemeManager.h"

#include <memory>

namespace gallery {

void GalleryServices::InitContainer(core::ContextBase& services) {
    services.Bind(std::make_unique<core::LocalizationController>());
    services.Bind(std::make_unique<core::SdfFontsController>());
}

void GalleryFinger::OnStart() {
    Get<engine::Button>()->OnState(engine::ButtonState::Pressed, true);
}

void GalleryThemeSwitch::OnCreate() {
    Get<engine::Button>()->OnClick.Add(*this, [] {
        const int count = static_cast<int>(ui::Themes().GetThemeNames().size());
        ui::Themes().SetTheme((ui::Themes().Theme() + 1) % count);
    });
}

}  // namespace gallery
