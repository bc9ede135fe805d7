#pragma once

#include "engine/layout/Rect.h"
#include "engine/scene/Component.h"

namespace core {

/// Keeps its rectangle within the safe area's height, over the full width, also when the screen turns.
class SafeAreaAnchors final : public engine::Component {
public:
    using Needs = engine::With<engine::Rect>;

    void OnStart() override;
    void UpdateSafeArea();
};

}  // namespace core
