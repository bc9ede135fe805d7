#pragma once

#include "banners/carousel/Banner.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/layout/Rect.h"
#include "engine/tween/Tween.h"

namespace banners {

/// A place in the carousel, with the banner's nodes in this menu. When a banner is hidden, its slot stays
/// there without a width.
class BannerSlot final : public engine::Component {
public:
    using Needs = engine::With<engine::Rect, engine::CanvasGroup>;

    const BannerData& Data() const { return Owner->Data(); }
    bool IsMoving() const { return Way.Active(); }

    engine::Ref<Banner> Owner;  // null: the banner was removed, and the gap is closing
    float Room = 0;         // the width of the gap between the other banners, as a share of a banner's width
    float Presence = 0;     // 0..1, how much of the banner is visible; 1: all of it
    bool IsSought = false;  // the strip scrolls to the banner while it arrives
    int End = 0;            // -1 or 1: the banner slides in from the left or right; 0: it grows in its place
    engine::Tween Way;
};

}  // namespace banners
