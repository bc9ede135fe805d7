#pragma once

#include "core/runtime/FeatureScope.h"
#include "engine/data/Keys.h"
#include "engine/draw/Graphic.h"

#include <string>

namespace ui {

/// The lower edge of a thing that lies on the paper: its own shape once more, a little lower, behind it.
///   <Image .../><ThemedColor colorKey="card"/><Lip colorKey="card-lip"/>
/// With an `edge` it is seen all around: on paper of its own color a thing needs one. Other effects of the
/// graphic stand before it.
class Lip final : public engine::MeshEffect, public core::IFollowsFeatureScope {
public:
    void Fields(engine::Visitor& visit);

    const engine::Color& Color() const { return _color; }
    void SetColor(const engine::Color& color);
    /// From now on the theme's.
    void SetColorKey(engine::ColorKey colorKey);
    void SetDrop(float drop);
    /// Lowers the thing onto its lip: 1 hides it altogether.
    void Sink(float share);

    void OnCreate() override;
    void OnFeatureScope() override { ApplyTheme(); }
    void Modify(engine::MeshBuilder& mesh) override;

private:
    void ApplyTheme();

    engine::ColorKey _colorKey;  // none: code gives the color
    engine::Color _color = engine::Color::Clear();
    float _drop = 3;
    float _edge = 0;  // beyond the thing's sides, in units
    float _sunk = 0;
};

}  // namespace ui
