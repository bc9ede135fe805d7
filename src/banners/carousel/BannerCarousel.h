#pragma once

#include "banners/carousel/BannerScroll.h"
#include "banners/carousel/BannerSlot.h"
#include "banners/carousel/BannersProviderController.h"
#include "engine/run/Routine.h"
#include "ui/kit/DeviceSpecific.h"

#include <vector>

namespace banners {

/// The sizes and speeds of the carousel, from assets/banners/carousel.xml.
struct CarouselSettings {
    void Fields(engine::Visitor& visit) { VISIT(Value); }
    ui::DeviceSpecificValue<BannersLayoutSettings> Value;
};

/// The strip of banners in the menu. It shows and hides banners as the features want it, one after another,
/// and tells the features when that is done. Each slot has a width, and in each frame the places of all
/// banners are calculated from these widths. Without banners, the strip has no height.
///
///     _carousel->Start(isFirstMenu);   // the menu is shown
///     _carousel->SetTakesInput(true);  // the menu is on top
///     _carousel->Stop();               // another window covers it
class BannerCarousel final : public engine::Component, public engine::LayoutSource {
public:
    void Fields(engine::Visitor& visit);

    void Start(bool isAnimated);
    void Stop();
    void SetTakesInput(bool takesInput) { _takesInput = takesInput; }
    /// The carousel's height, as a share of its usual one: 1 if there are banners, 0 if there are none.
    float Room() const { return _room; }

    // ---- Called by banners
    void Follow(Banner& banner);  // to be called when the feature has called Show or Hide
    void Finish(Banner& banner);
    void Fill(Banner& banner);
    void Drop(Banner& banner);

    engine::LayoutWishes Wishes(engine::Axis axis) override;
    void OnCreate() override;
    void OnResized() override;
    void OnLate(float) override;
    void OnDestroy() override;
    double RestsFor() const override;

private:
    void Add(Banner& banner);
    void Open(bool isAnimated);

    bool IsDone(const Banner& banner) const;  // the banner is shown or hidden, as its feature wants it
    bool IsMoving() const;
    Banner* FindNext() const;  // null: all banners are shown or hidden as their features want it
    void Tell();
    void Move(BannerSlot& slot);

    CarouselLayout Layout(float coming = 0) const;  // `coming`: leaves space for this many more banners
    void Arrange();
    int EndOf(const BannerSlot& slot) const;

    BannerSlot* SlotOf(const Banner& banner) const;
    BannerSlot* MakeSlot(Banner& banner);
    void UseSettings();
    void UpdateFocus();
    void UpdateRoom();

    std::shared_ptr<const CarouselSettings> _settings;
    engine::Ref<BannerScroll> _scroll;

    std::vector<Banner*> _banners;
    std::vector<BannerSlot*> _slots;  // the places of the banners, from left to right
    engine::RoutineHandle _start;
    int _wishes = 0;          // how often Show and Hide were called, for all banners
    bool _isOpen = false;     // the menu is visible
    bool _wasMoving = false;  // whether a banner was moving in the last frame
    bool _takesInput = false;
    float _gap = 0;          // empty space below the strip of banners, in units
    bool _isNeeded = false;  // whether there is a banner, or will be one
    float _room = 0;         // the carousel's height, as a share of its usual height
    engine::Tween _roomChange;
};

}  // namespace banners
