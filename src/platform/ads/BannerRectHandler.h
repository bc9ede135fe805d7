#pragma once

#include "engine/scene/Component.h"

namespace platform {

class IAdsManager;

/// Marks the place of the banner in a screen: the component's own rectangle.
class BannerRectHandler final : public engine::Component {
public:
    void Fields(engine::Visitor&) {}
    void Apply(IAdsManager& ads) const;
};

/// A rectangle on the screen in the form that ads use: shares of the screen's size, from its top left corner.
/// If it doesn't reach from the left half of the screen to the right half, it counts as full width.
engine::Box GetNativeAdPos(const engine::Box& pixels, engine::Vec2 screen);

}  // namespace platform
