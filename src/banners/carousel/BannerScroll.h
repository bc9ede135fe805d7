#pragma once

#include "banners/carousel/CarouselLayout.h"
#include "engine/base/Curve.h"
#include "engine/input/ScrollView.h"
#include "engine/tween/Tween.h"

#include <functional>
#include <optional>

namespace banners {

/// Scrolls the carousel: to where a banner comes or goes, and, after a finger, on to where banners stand in
/// order. A finger always comes first. Each scroll answers how many seconds it takes; none while the strip is
/// held or the menu is covered.
class BannerScroll final : public engine::Component {
public:
    using Needs = engine::With<engine::ScrollView>;

    void Start(std::function<CarouselLayout()> layout, const BannersLayoutSettings& settings);
    void Use(const BannersLayoutSettings& settings) { _settings = &settings; }
    /// Covered, it rests; what it was about to reach it reaches at once.
    void SetIsOn(bool isOn);

    /// The strip is as long as its banners need.
    void UpdateWidth();
    void GoToStart();
    /// The same, in sight and after a moment, unless a finger wants otherwise.
    void ReturnToStart();
    /// Another width: goes on to where it was going, or to where banners stand in order.
    void Realign();

    /// That point of the strip comes to the middle of the view.
    float Focus(float x, float speed = 0);
    /// The banner comes to the side of the view that is nearer to it.
    float SnapTo(int place);
    /// It becomes the first, or the last, of those that a screen is made for.
    float SnapLeft(int place);
    float SnapRight(int place);
    /// To the nearest place where banners stand in order.
    float Snap();

    CarouselLayout Layout() const { return _layout(); }
    float ViewWidth() const { return Get<engine::Rect>()->Width(); }
    engine::Rect& Strip() const { return *View().Content; }

    void OnLate(float) override;

private:
    engine::ScrollView& View() const { return *Get<engine::ScrollView>(); }
    /// The point of the strip that is in the middle of the view.
    float Middle() const;
    bool NeedsScrolling() const;
    float SecondsTo(float x, float speed) const;

    std::function<CarouselLayout()> _layout;
    const BannersLayoutSettings* _settings = nullptr;
    bool _isOn = false;
    bool _wasTouched = false;  // a finger may have left it anywhere
    engine::Tween _way;
    std::optional<float> _goal;  // of `_way`
    engine::Tween _return;       // the moment before it
};

}  // namespace banners
