#include "banners/carousel/CarouselLayout.h"

#include <algorithm>
#include <cmath>

namespace banners {

namespace {

float SidePadding(const BannersLayoutSettings& settings, float view) {
    const bool isNarrow = view * settings.Scale <= settings.MinWidthForAlternativePadding;
    return isNarrow && settings.AlternativePadding ? *settings.AlternativePadding
                                                   : settings.HorizontalPadding;
}

int FittingCount(const BannersLayoutSettings& settings, float view, float side) {
    if (!settings.MaxReferencedBannersCount) return std::max(1, settings.ReferencedBannersCount);
    const int most = *settings.MaxReferencedBannersCount;
    const float free = view - 2 * side - settings.Spacing * static_cast<float>(most - 1);
    const float fitting = std::floor(free / (settings.Spacing + settings.PreferredSize.X));
    return std::clamp(static_cast<int>(fitting), 1, std::max(1, most));
}

}  // namespace

void BannersLayoutSettings::Fields(engine::Visitor& visit) {
    VISIT(Scale,
        PreferredSize,
        Spacing,
        HorizontalPadding,
        AlternativePadding,
        MinWidthForAlternativePadding,
        ReferencedBannersCount,
        MaxReferencedBannersCount,
        ScrollSpeed,
        SnapSpeed,
        SnapVelocityThreshold,
        MaxScrollDuration,
        SnapToEdges);
}

CarouselLayout::CarouselLayout(const BannersLayoutSettings& settings, float view, float count)
    : _settings(&settings), _count(count) {
    const float side = SidePadding(settings, view);
    _perScreen = FittingCount(settings, view, side);
    const float share = (view - 2 * side - settings.Spacing) / static_cast<float>(_perScreen);
    _width = std::clamp(share, 0.0f, settings.PreferredSize.X);

    const float shown = std::min(count, static_cast<float>(_perScreen));
    const float gaps = settings.Spacing * std::max(0.0f, shown - 1);
    _padding = std::max(side, (view - _width * shown - gaps) / 2);
}

float CarouselLayout::ContentWidth() const {
    return 2 * _padding + (_settings->Spacing + _width) * _count - _settings->Spacing;
}

float CarouselLayout::Center(float place) const {
    return _padding + _width / 2 + (_width + _settings->Spacing) * place;
}

}  // namespace banners
