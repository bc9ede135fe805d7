#pragma once

#include "banners/carousel/Banner.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/layout/Rect.h"
#include "engine/tween/Tween.h"

namespace banners {

/// A place in the carousel, and the banner that a menu has made for it. One that has gone keeps its place, of
/// no width, until it comes back.
class BannerSlot final : public engine::Component {
public:
    using Needs = engine::With<engine::Rect, engine::CanvasGroup>;

    const BannerData& Data() const { return Owner->Data(); }
    bool IsMoving() const { return Way.Active(); }

    engine::Ref<Banner> Owner;  // none: it has ended, and its place closes
    float Room = 0;             // share of a banner's width that the others leave free
    float Presence = 0;         // 1: the banner has come wholly
    int End = 0;  // -1, 1: it slides past the strip's left or right end; 0: it grows in its place
    engine::Tween Way;
};

}  // namespace banners
