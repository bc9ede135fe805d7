#pragma once

#include "engine/layout/Rect.h"

namespace engine {

/// Sits on the root of an interface and makes it cover the screen. It sets how many units the screen
/// measures, and scales the node so that the main camera, 10 world units high, shows exactly that.
class CanvasScaler final : public Component {
public:
    using Needs = With<Rect>;
    void Fields(Visitor& visit);

    /// The size in units that must fit on the screen. 0 0, as at the start: the screen in
    /// density-independent pixels, whatever the device.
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
