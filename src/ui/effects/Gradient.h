#pragma once

#include "core/runtime/FeatureScope.h"
#include "engine/data/Keys.h"
#include "engine/draw/Graphic.h"

#include <string>
#include <vector>

namespace ui {

enum class GradientKind {
    Linear,  // across the graphic's own shape
    Radial,  // from the middle outwards; what is drawn becomes an ellipse
};
engine::InCamelCase Names(GradientKind);

/// A color on the way. With a key it is the theme's, and follows it.
struct GradientStop {
    void Fields(engine::Visitor& visit);

    float Position = 0;  // 0..1: from the bottom, or from the middle
    engine::Color Color = engine::Color::Clear();
    engine::ColorKey ColorKey;
};

/// Colors a graphic from stop to stop, in their order. The graphic's own color is multiplied in, so it can
/// fade.
///   <Image/><Gradient><stops><item position="0" colorKey="air-bottom"/><item position="1"
///   colorKey="air-top"/></stops></Gradient>
class Gradient final : public engine::MeshEffect, public core::IFollowsFeatureScope {
public:
    void Fields(engine::Visitor& visit);

    GradientKind Kind = GradientKind::Linear;
    float Angle = 0;  // by which lines of equal color rise: 0 goes from bottom to top, 90 from left to right
    int PointsCount = 72;             // radial: corners of each ring, at least 3
    float VerticalMaximum = 1;        // cut flat at this share of the height; the colors keep their places
    std::vector<GradientStop> Stops;  // fewer than two change nothing

    /// After a stop was moved or another value written.
    void SetDirty() { MarkGraphic(); }
    /// In place of the earlier ones. None: the graphic keeps its own color.
    void SetStops(std::vector<GradientStop> stops, float angle = 0);
    engine::Color ColorAt(float position) const;  // 0..1, with the present theme
    /// Two fixed colors in place of all stops.
    void SetColors(const engine::Color& top, const engine::Color& bottom);

    void OnCreate() override;
    void OnFeatureScope() override { ApplyTheme(); }
    void Modify(engine::MeshBuilder& mesh) override;

private:
    void ApplyTheme();
    void BuildLinear(engine::MeshBuilder& mesh) const;
    void BuildRadial(engine::MeshBuilder& mesh) const;
};

}  // namespace ui
