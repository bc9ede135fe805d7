#pragma once

#include "engine/base/Math.h"
#include "engine/data/Fields.h"

#include <optional>

namespace banners {

/// Sizes and speeds of the carousel, in units and seconds. They are in assets/banners/carousel.xml, for
/// phones and tablets.
struct BannersLayoutSettings {
    void Fields(engine::Visitor& visit);

    float Scale = 1;  // the scale of the whole strip; all sizes below are multiplied by it
    engine::Vec2 PreferredSize{152, 184};
    float Spacing = 8;
    float HorizontalPadding = 16;  // the least distance from the first and last banner to the strip's ends
    /// Replaces HorizontalPadding on screens that are as wide as `MinWidthForAlternativePadding` or narrower.
    /// None: HorizontalPadding is used on all screens.
    std::optional<float> AlternativePadding;
    float MinWidthForAlternativePadding = 320;

    int ReferencedBannersCount = 2;  // how many banners fit on a screen
    /// If this is set, the number of banners on a screen depends on the screen's width, but isn't larger than
    /// this.
    std::optional<int> MaxReferencedBannersCount;

    float ScrollSpeed = 220;
    float SnapSpeed = 165;
    // The strip must be slower than this before it moves to a place where no banner is cut off.
    float SnapVelocityThreshold = 165;
    float MaxScrollDuration = 1;
    /// Where the strip stops. True: a banner is at the edge of the view. False: a group of banners, as many
    /// as fit on a screen, is in the middle of the view.
    bool SnapToEdges = false;
};

/// The places of the banners. They are numbered from 0 at the left. The functions return x positions in the
/// strip. A banner that appears or disappears counts as a part of one.
class CarouselLayout {
public:
    /// `view` is the width of the view, `count` the number of banners.
    CarouselLayout(const BannersLayoutSettings& settings, float view, float count);

    const BannersLayoutSettings& Settings() const { return *_settings; }
    engine::Vec2 BannerSize() const { return {_width, _settings->PreferredSize.Y}; }
    int PerScreen() const { return _perScreen; }
    int Count() const { return static_cast<int>(_count); }
    float Spacing() const { return _settings->Spacing; }
    /// The distance from the first and last banner to the strip's ends. It is larger if there are only a few
    /// banners, so that they are in the middle of the view.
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
