#pragma once

#include "banners/carousel/CarouselLayout.h"
#include "engine/base/Curve.h"
#include "engine/input/ScrollView.h"
#include "engine/tween/Tween.h"

#include <optional>

namespace banners {

/// The curve by which banners and their strip move: they start quickly, go a little too far, and come back.
inline constexpr engine::Curve MoveCurve{0.13f, 0.63f, 0.12f, 1.21f};

/// Scrolls the carousel to new banners. After the player has scrolled it by a finger, this component moves
/// the strip so that no banner is cut off. A finger that pulls the strip stops these movements.
class BannerScroll final : public engine::Component, public engine::Wheel {
public:
    using Needs = engine::With<engine::ScrollView>;

    /// Sets the places of the banners in this frame, and the length of the strip.
    void Use(const CarouselLayout& layout);
    /// Must be false while another window covers the menu. Scrolling then ends at once at its goal.
    void SetIsOn(bool isOn);

    void GoToStart();

    /// Scrolls this point of the strip to the middle of the view, or as near as possible. Returns the seconds
    /// that this takes: 0 if a finger holds the strip or the menu is covered.
    float Focus(float x, float speed = 0);  // without a speed, by `ScrollSpeed` of the settings
    /// Keeps a moving point of the strip in the middle of the view, but not while a finger scrolls. To be
    /// called in each frame.
    void Follow(float x);
    /// Scrolls to the nearest place where no banner is cut off, or to the one nearest to the present goal.
    void Snap();

    void OnLate(float) override;
    void OnWheel(engine::PointerEvent& event) override;  // goes on by one banner

private:
    engine::ScrollView& View() const { return *Get<engine::ScrollView>(); }
    float ViewWidth() const { return Get<engine::Rect>()->Width(); }
    float Hidden() const;  // how much longer the strip is than the view
    /// The point of the strip that is in the middle of the view.
    float Middle() const;
    void SetMiddle(float x);
    /// The point nearest to this one that can be in the middle of the view.
    float Reachable(float x) const;
    void SnapTo(float middle);

    std::optional<CarouselLayout> _layout;
    bool _isOn = false;
    bool _wasTouched = false;  // a finger has moved the strip, so a banner may be cut off
    engine::Tween _way;
    std::optional<float> _goal;  // the point to which `_way` scrolls
    float _followed = 0;         // the middle of the view, as `Follow` wanted it in the last frame
};

}  // namespace banners
