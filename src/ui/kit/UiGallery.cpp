#include "ui/kit/UiGallery.h"

#include "core/localization/LocalizationController.h"
#include "core/localization/SdfFontsController.h"
#include "ui/themes/ThemeManager.h"

#include <memory>

namespace ui {

void GalleryServices::InitContainer(core::ContextBase& services) {
    services.Bind(std::make_unique<core::LocalizationController>());
    services.Bind(std::make_unique<core::SdfFontsController>());
}

void UiGallery::Fields(UiGallery& self, engine::Visitor& visit) {
    visit("window", self._window);
    visit("theme", self._theme);
}

void UiGallery::OnCreate() {
    core::ProjectContext::AddCallback<core::LocalizationController>(
        *this, [this](core::LocalizationController& texts) { _window->Scale.X = texts.IsArabic() ? -1 : 1; });
    _theme->OnClick.Add(*this, [] {
        const int count = static_cast<int>(Themes().GetThemeNames().size());
        Themes().SetTheme((Themes().Theme() + 1) % count);
    });
}

}  // namespace ui
