#pragma once

#include "engine/layout/Rect.h"

namespace engine {

/// Makes the root of an interface cover the screen. It sets how many units the screen measures, and scales
/// the node so that the main camera, 10 world units high, shows all of it.
class CanvasScaler final : public Component {
public:
    using Needs = With<Rect>;
    void Fields(Visitor& visit);

    /// The size in units that always fits on the screen. With 0 0, the default, a unit is a
    /// density-independent pixel.
    const Vec2& Reference() const { return _reference; }
    void SetReference(Vec2 reference);
    float PixelsPerUnit() const;

    void OnCreate() override;
    void OnEnable() override { Apply(); }

private:
    void Apply();

    Vec2 _reference;
};

}  // namespace engine
