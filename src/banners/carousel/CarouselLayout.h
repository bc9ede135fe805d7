#pragma once

#include "engine/base/Math.h"
#include "engine/data/Fields.h"

#include <optional>

namespace banners {

/// Sizes and speeds of the carousel, in units and seconds. They are in assets/banners/carousel.xml, for
/// phones and tablets.
struct BannersLayoutSettings {
    void Fields(engine::Visitor& visit);

    float Scale = 1;  // of the whole strip; all sizes below are multiplied by it
    engine::Vec2 PreferredSize{152, 184};
    float Spacing = 8;
    float HorizontalPadding = 16;  // the least distance from the first and last banner to the strip's ends
    /// Replaces HorizontalPadding on screens with this width or less. None: not replaced.
    std::optional<float> AlternativePadding;
    float MinWidthForAlternativePadding = 320;

    int ReferencedBannersCount = 2;  // how many banners fit on a screen
    /// If set, as many banners as the screen has space for, but not more than this.
    std::optional<int> MaxReferencedBannersCount;

    float ScrollSpeed = 220;
    float SnapSpeed = 165;
    // The strip must be slower than this before it moves to a place where no banner is cut off.
    float SnapVelocityThreshold = 165;
    float MaxScrollDuration = 1;
    /// True: a banner stops at the edge of the view. False: all banners that fit on a screen are in the
    /// middle of the view.
    bool SnapToEdges = false;
};

/// The places of the banners. Numbers begin with 0 at the left. Results are x positions in the strip. A
/// banner that appears or disappears counts as a part of one.
class CarouselLayout {
public:
    /// `view` is the width of the view, `count` the number of banners.
    CarouselLayout(const BannersLayoutSettings& settings, float view, float count);

    const BannersLayoutSettings& Settings() const { return *_settings; }
    engine::Vec2 BannerSize() const { return {_width, _settings->PreferredSize.Y}; }
    int PerScreen() const { return _perScreen; }
    int Count() const { return static_cast<int>(_count); }
    float Spacing() const { return _settings->Spacing; }
    /// The distance from the first and last banner to the strip's ends. A few banners are in the middle of
    /// the view.
    float Padding() const { return _padding; }
    float ContentWidth() const;

    float Left(float place) const { return Center(place) - _width / 2; }
    float Center(float place) const;
    float Right(float place) const { return Center(place) + _width / 2; }

private:
    const BannersLayoutSettings* _settings;
    float _count;
    int _perScreen;
    float _width;
    float _padding;
};

}  // namespace banners
