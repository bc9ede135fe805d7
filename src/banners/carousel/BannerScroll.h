#pragma once

#include "banners/carousel/CarouselLayout.h"
#include "engine/base/Curve.h"
#include "engine/input/ScrollView.h"
#include "engine/tween/Tween.h"

#include <optional>

namespace banners {

/// How banners and their strip move: off at once, a little too far, and back.
inline constexpr engine::Curve MoveCurve{0.13f, 0.63f, 0.12f, 1.21f};

/// Scrolls the carousel: to where a banner comes, and, after a finger, on to where banners stand in order. A
/// finger always comes first.
class BannerScroll final : public engine::Component {
public:
    using Needs = engine::With<engine::ScrollView>;

    /// Where banners stand in this frame. The strip is as long as they need.
    void Use(const CarouselLayout& layout);
    /// Covered, it rests; what it was about to reach it reaches at once.
    void SetIsOn(bool isOn);

    void GoToStart();
    /// The same, in sight and after a moment, unless a finger wants otherwise.
    void ReturnToStart();
    /// Another width: goes on to where it was going, or to where banners stand in order.
    void Realign();

    /// That point of the strip comes to the middle of the view, as far as its ends let it. In so many
    /// seconds; none while the strip is held or the menu is covered.
    float Focus(float x, float speed = 0);
    /// The same at once, for a point that moves. Not after a finger.
    void Follow(float x);
    /// To the nearest place where banners stand in order.
    void Snap();

    void OnLate(float) override;

private:
    engine::ScrollView& View() const { return *Get<engine::ScrollView>(); }
    float ViewWidth() const { return Get<engine::Rect>()->Width(); }
    /// How far the view is when that point is in its middle, 0..1.
    float PositionOf(float x) const;
    /// The point of the strip that is in the middle of the view.
    float Middle() const;
    bool NeedsScrolling() const;

    std::optional<CarouselLayout> _layout;
    bool _isOn = false;
    bool _wasTouched = false;  // a finger may have left it anywhere
    engine::Tween _way;
    std::optional<float> _goal;  // of `_way`
    engine::Tween _return;       // the moment before it
};

}  // namespace banners
