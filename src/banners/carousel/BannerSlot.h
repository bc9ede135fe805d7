#pragma once

#include "banners/carousel/Banner.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/layout/Rect.h"
#include "engine/tween/Tween.h"

#include <optional>

namespace banners {

enum class ViewStatus { Undefined, Hiding, Hidden, Showing, Shown };

/// A place in the carousel, and the banner that a menu has made for it.
class BannerSlot final : public engine::Component {
public:
    using Needs = engine::With<engine::Rect, engine::CanvasGroup>;

    engine::Rect& Box() const { return *Get<engine::Rect>(); }
    engine::CanvasGroup& Group() const { return *Get<engine::CanvasGroup>(); }
    const BannerData& Data() const { return Owner->Data(); }
    bool IsMoving() const { return Way.Active() || Growth.Active(); }

    engine::Ref<Banner> Owner;
    ViewStatus Status = ViewStatus::Undefined;
    /// From the left. One that has gone remembers where it stood.
    std::optional<int> Index;
    engine::Tween Way, Growth;
};

}  // namespace banners
