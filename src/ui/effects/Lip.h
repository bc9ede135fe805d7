#pragma once

#include "core/runtime/FeatureScope.h"
#include "engine/data/Keys.h"
#include "engine/draw/Graphic.h"

namespace ui {

/// The lower edge of a card or button, as if it were thick: its own shape again, a little lower and behind
/// it.
///   <Image .../><ThemedColor colorKey="card"/><Lip colorKey="card-lip"/>
/// With an `edge` the lip is visible on all sides, for a card on paper of the same color. Other effects of
/// the graphic must come before this one.
class Lip final : public engine::MeshEffect, public core::IFollowsFeatureScope {
public:
    void Fields(engine::Visitor& visit);

    const engine::Color& Color() const { return _color; }
    void SetColor(const engine::Color& color);
    /// Gives this lower edge the theme's color for the key.
    void SetColorKey(engine::ColorKey colorKey);
    void SetDrop(float drop);
    /// Moves the graphic down over its lip. With a share of 1 the lip is hidden.
    void Sink(float share);

    void OnCreate() override;
    void OnFeatureScope() override { ApplyTheme(); }
    void Modify(engine::MeshBuilder& mesh) override;

private:
    void ApplyTheme();

    engine::ColorKey _colorKey;  // the lip's color in the theme; empty: code sets the color
    engine::Color _color = engine::Color::Clear();
    float _drop = 3;
    float _edge = 0;  // how far the lip is visible on all sides of the graphic, in units
    // Leaves out the lip's middle, which the graphic hides. Only for a graphic that never fades.
    bool _isHollow = false;
    float _sunk = 0;
};

}  // namespace ui
