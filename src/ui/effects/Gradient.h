#pragma once

#include "core/runtime/FeatureScope.h"
#include "engine/data/Keys.h"
#include "engine/draw/Graphic.h"

#include <vector>

namespace ui {

enum class GradientKind {
    Linear,    // a straight gradient over the graphic's own shape
    Radial,    // from the middle to the edge; the graphic is drawn as an ellipse
    Directed,  // a straight gradient over the graphic's rectangle, towards `Angle`
};
engine::InCamelCase Names(GradientKind);

/// A color of the gradient and its place. With a key it is the theme's color, also after the theme changes.
struct GradientStop {
    void Fields(engine::Visitor& visit);

    float Position = 0;  // 0..1, from the bottom or from the middle
    engine::Color Color = engine::Color::Clear();
    engine::ColorKey ColorKey;
};

/// Colors a graphic with a gradient through all stops, in their order. The graphic's own color is multiplied
/// in, so it can still fade.
///   <Image/><Gradient><stops><item position="0" colorKey="air-bottom"/><item position="1"
///   colorKey="air-top"/></stops></Gradient>
class Gradient final : public engine::MeshEffect, public core::IFollowsFeatureScope {
public:
    void Fields(engine::Visitor& visit);

    GradientKind Kind = GradientKind::Linear;
    // How steeply lines of equal color rise, in degrees: with 0 the colors change from bottom to top, with 90
    // from left to right.
    // For a directed gradient, the direction in which the colors change, clockwise from "up": 45 leads to the
    // upper right, 180 downwards.
    float Angle = 0;
    // For a directed gradient: 45 degrees lead from corner to corner, also in a long rectangle. With false,
    // the angle is the true one.
    bool IgnoreRatio = true;
    int PointsCount = 72;       // for a radial gradient: corners of each ring, at least 3
    float VerticalMaximum = 1;  // cuts the graphic at this share of its height; the colors keep their places
    std::vector<GradientStop> Stops;  // with fewer than two stops nothing changes

    /// To be called after a stop or another value of the gradient was changed.
    void SetDirty() { MarkGraphic(); }
    /// Replaces all stops. Without stops the graphic keeps its own color.
    void SetStops(std::vector<GradientStop> stops);
    engine::Color ColorAt(float position) const;  // The color at this place (0..1), with the present theme.
    /// Replaces all stops by two fixed colors.
    void SetColors(const engine::Color& top, const engine::Color& bottom);

    void OnCreate() override;
    void OnFeatureScope() override { ApplyTheme(); }
    void Modify(engine::MeshBuilder& mesh) override;

private:
    void ApplyTheme();
    void BuildStraight(engine::MeshBuilder& mesh) const;
    void BuildRadial(engine::MeshBuilder& mesh) const;
};

}  // namespace ui
