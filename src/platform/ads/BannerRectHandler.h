#pragma once

#include "engine/scene/Component.h"

namespace platform {

class IAdsManager;

/// Marks the place in a screen where the banner goes: the component's own rectangle.
class BannerRectHandler final : public engine::Component {
public:
    void Fields(engine::Visitor&) {}
    void Apply(IAdsManager& ads) const;
};

/// A rectangle on the screen as ads know it: parts of the screen's size, from its top left corner. One that
/// doesn't reach from the left half to the right half of the screen counts as full width.
engine::Box GetNativeAdPos(const engine::Box& pixels, engine::Vec2 screen);

}  // namespace platform
