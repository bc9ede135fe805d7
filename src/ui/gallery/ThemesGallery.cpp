#include "ui/gallery/ThemesGallery.h"

#include "engine/scene/Clone.h"

namespace ui {

void ThemesGallery::Fields(engine::Visitor& visit) {
    VISIT(_colorKeys, _dot, _sky, _sun, _moon);
}

void ThemesGallery::OnCreate() {
    ThemeChanged(Themes().ThemeName());
    Themes().RegisterThemeProvider(*this);
    for (const std::string& key : _colorKeys) {
        engine::Node& dot = engine::Clone(*_dot, _dot->Parent());
        dot.Name = key;
        _themed.AddGraphic(*dot.Get<engine::Image>(), key);
    }
    engine::Destroy(*_dot);
    _themed.AddImage(*_sky, "gallery-sky");
}

void ThemesGallery::OnDestroy() {
    Themes().UnregisterThemeProvider(*this);
}

std::optional<ThemeDataSprite> ThemesGallery::GetSprite(std::string_view key) const {
    if (key != "gallery-sky") return std::nullopt;
    return ThemeDataSprite{_isNight ? _moon : _sun};
}

}  // namespace ui
