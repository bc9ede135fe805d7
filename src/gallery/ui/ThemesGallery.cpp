#include "gallery/ui/ThemesGallery.h"

#include "engine/scene/Clone.h"

namespace gallery {

void ThemesGallery::Fields(engine::Visitor& visit) {
    VISIT(_colorKeys, _dot, _sky, _sun, _moon);
}

void ThemesGallery::OnCreate() {
    ThemeChanged(ui::Themes().ThemeName());
    ui::Themes().RegisterThemeProvider(*this);
    for (const engine::ColorKey& key : _colorKeys) {
        engine::Node& dot = engine::Clone(*_dot, _dot->Parent());
        dot.Name = key;
        _themed.AddGraphic(*dot.Get<engine::Image>(), key);
    }
    engine::Destroy(*_dot);
    _themed.AddImage(*_sky, "gallery-sky");
}

void ThemesGallery::OnDestroy() {
    ui::Themes().UnregisterThemeProvider(*this);
}

std::optional<ui::ThemeDataSprite> ThemesGallery::GetSprite(std::string_view key) const {
    if (key != "gallery-sky") return std::nullopt;
    return ui::ThemeDataSprite{_isNight ? _moon : _sun};
}

}  // namespace gallery
