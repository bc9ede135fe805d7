#include "gallery/ui/GalleryParts.h"

#include "core/localization/LocalizationController.h"
#include "core/localization/SdfFontsController.h"
#include "ui/kit/QuellAnimatedButton.h"
#include "ui/themes/ThemeManager.h"

#include <utility>

namespace gallery {

void GalleryServices::InitContainer(core::ContextBase& services) {
    services.Bind(std::make_unique<core::LocalizationController>());
    services.Bind(std::make_unique<core::SdfFontsController>());
}

void GalleryFinger::OnStart() {
    Get<engine::Button>()->OnState(engine::ButtonState::Pressed, true);
}

void GalleryMirror::OnCreate() {
    const auto& texts = *core::ProjectContext::GetInstance<core::LocalizationController>();
    GetNode().Scale.X = texts.IsArabic() ? -1 : 1;
}

void GalleryButtons::Add(const std::string& text, std::function<void()> click) {
    engine::Node& node = engine::Instantiate(*_button, &GetNode());
    node.Name = text;
    auto& button = *node.Get<ui::QuellAnimatedButton>();
    button.SetStyle(ui::ButtonStyle::Tonal);
    button.Text().SetText(text);
    button.OnClick.Add(*this, std::move(click));
}

void ShowNextTheme() {
    const int count = static_cast<int>(ui::Themes().GetThemeNames().size());
    ui::Themes().SetTheme((ui::Themes().Theme() + 1) % count);
}

void GalleryThemeSwitch::OnCreate() {
    Get<engine::Button>()->OnClick.Add(*this, &ShowNextTheme);
}

}  // namespace gallery
