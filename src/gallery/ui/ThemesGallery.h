#pragma once

#include "engine/data/Keys.h"
#include "ui/themes/ThemeManager.h"
#include "ui/themes/ThemedComponents.h"

namespace gallery {

/// Shows the common colors as dots, and the sky of a theme that the gallery brings itself.
class ThemesGallery final : public engine::Component, public ui::IThemeProvider {
public:
    void Fields(engine::Visitor& visit);

    void OnCreate() override;
    void OnDestroy() override;

    std::optional<engine::Color> GetColor(std::string_view) const override { return {}; }
    // This provider only has one picture, with the key "gallery-sky".
    std::optional<ui::ThemeDataSprite> GetSprite(std::string_view key) const override;
    std::optional<bool> GetState(std::string_view) const override { return {}; }
    void ThemeChanged(const std::string& themeName) override { _isNight = themeName == "evening"; }

private:
    std::vector<engine::ColorKey> _colorKeys;
    engine::Ref<engine::Node> _dot;  // the first dot; all others are copies of it
    engine::Ref<engine::Image> _sky;
    std::shared_ptr<const engine::Sprite> _sun, _moon;

    bool _isNight = false;
    ui::ThemedVirtualComponent _themed;
};

}  // namespace gallery
