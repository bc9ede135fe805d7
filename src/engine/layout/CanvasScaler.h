#pragma once

#include "engine/layout/Rect.h"

namespace engine {

/// Makes the root of an interface cover the screen. A unit is a density-independent pixel. The node is scaled
/// so that the main camera, 10 world units high, shows all of it.
class CanvasScaler final : public Component {
public:
    using Needs = With<Rect>;

    void OnCreate() override;
    void OnEnable() override { Apply(); }

private:
    void Apply();
};

}  // namespace engine
