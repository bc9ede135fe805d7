#pragma once

#include "engine/layout/Rect.h"
#include "engine/scene/Component.h"

namespace core {

/// Makes its node as high as the screen's safe area and as wide as the whole screen, also after the screen
/// has turned.
class SafeAreaAnchors final : public engine::Component {
public:
    using Needs = engine::With<engine::Rect>;

    void OnStart() override;
    void UpdateSafeArea();
};

}  // namespace core
