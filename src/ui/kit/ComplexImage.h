#pragma once

#include "engine/draw/Graphic.h"

#include <optional>
#include <vector>

namespace ui {

/// One color for several graphics, such as the parts of an icon. It draws nothing itself. The graphics take
/// its color whenever that changes, by a theme, a tween or code, and are switched on and off with it.
///   <ComplexImage images="bulb; rays"/><ThemedColor colorKey="honey"/>
class ComplexImage final : public engine::Graphic {
public:
    void Fields(engine::Visitor& visit);

    /// Gives the graphics the present color.
    void Apply();

    void OnFields() override;
    void OnCreate() override;
    void OnEnable() override { Switch(true); }
    void OnDisable() override { Switch(false); }
    void OnStart() override { Follow(); }
    void OnLate(float) override { Follow(); }
    void BuildMesh(engine::MeshBuilder&) override {}
    bool IsDrawn() const override { return false; }

private:
    void Switch(bool isOn);
    void Follow();

    std::vector<engine::Ref<engine::Graphic>> _images;
    bool _autoApply = false;                // the graphics also take the color that the template gives
    std::optional<engine::Color> _applied;  // at first the color that the template gives
};

}  // namespace ui
