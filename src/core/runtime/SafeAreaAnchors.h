#pragma once

#include "engine/layout/Rect.h"
#include "engine/scene/Component.h"

namespace core {

/// Keeps its rectangle inside the safe area's height, with the full width of the screen. It follows when the
/// screen turns.
class SafeAreaAnchors final : public engine::Component {
public:
    using Needs = engine::With<engine::Rect>;

    void OnStart() override;
    void UpdateSafeArea();
};

}  // namespace core
