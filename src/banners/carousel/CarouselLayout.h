#pragma once

#include "engine/base/Math.h"
#include "engine/data/Fields.h"

#include <optional>

namespace banners {

/// Sizes and speeds of the carousel, in units and seconds: assets/banners/carousel.xml has them for phones
/// and tablets.
struct BannersLayoutSettings {
    void Fields(engine::Visitor& visit);

    float Scale = 1;  // of the whole strip; all else is counted before it
    engine::Vec2 PreferredSize{152, 184};
    float Spacing = 8;
    float HorizontalPadding = 16;  // before the first and after the last banner, at least
    /// On screens of that width or less. None: as everywhere.
    std::optional<float> AlternativePadding;
    float MinWidthForAlternativePadding = 320;

    int ReferencedBannersCount = 2;  // how many a screen is made for
    /// As many as there is room for, but no more than these.
    std::optional<int> MaxReferencedBannersCount;

    float ScrollSpeed = 220;
    float SnapSpeed = 165;
    float SnapVelocityThreshold = 165;  // a faster strip isn't caught yet
    float MaxScrollDuration = 1;
    /// Banners come to rest at the strip's edges. Else those that a screen is made for stand in its middle.
    bool SnapToEdges = false;
};

/// Where the banners stand. Places are counted from 0 at the left; what they answer are x positions in the
/// scrolled strip. While one comes or goes it counts as a part of one.
class CarouselLayout {
public:
    /// For a view of that width and so many banners.
    CarouselLayout(const BannersLayoutSettings& settings, float view, float count);

    const BannersLayoutSettings& Settings() const { return *_settings; }
    engine::Vec2 BannerSize() const { return {_width, _settings->PreferredSize.Y}; }
    int PerScreen() const { return _perScreen; }
    int Count() const { return static_cast<int>(_count); }
    float Spacing() const { return _settings->Spacing; }
    /// Before the first and after the last one. Few banners stand in the middle.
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
