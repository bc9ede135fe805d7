#pragma once

#include "banners/carousel/BannerScroll.h"
#include "banners/carousel/BannerSlot.h"
#include "banners/carousel/BannersProviderController.h"
#include "engine/run/Routine.h"
#include "ui/kit/DeviceSpecific.h"

#include <vector>

namespace banners {

/// assets/banners/carousel.xml
struct CarouselSettings {
    void Fields(engine::Visitor& visit) { VISIT(Value); }
    ui::DeviceSpecificValue<BannersLayoutSettings> Value;
};

/// The strip of banners in the menu. It shows what the features want, one movement at a time, and tells them
/// when their banner has come or gone. Where banners stand follows in each frame from the room that each has:
/// only that and the banner itself ever move. Without a banner the strip takes no room.
///
///     _carousel->Start(isFirstMenu);   // the menu is shown
///     _carousel->SetTakesInput(true);  // and on top
///     _carousel->Stop();               // another window covers it
class BannerCarousel final : public engine::Component, public engine::LayoutSource {
public:
    void Fields(engine::Visitor& visit);

    void Start(bool isAnimated);
    void Stop();
    void SetTakesInput(bool takesInput);
    /// 1: banners have their room, 0: there are none. In between they are just coming or going.
    float Room() const { return _room; }

    // ---- For the banners
    void Follow(Banner& banner);  // it wants something else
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

    bool IsDone(const Banner& banner) const;  // it has come or gone, as it is wanted
    bool IsMoving() const;
    Banner* FindNext() const;  // none: nobody wants anything more
    void Tell();
    void Move(BannerSlot& slot);

    CarouselLayout Layout(float coming = 0) const;  // with room for so many more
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
    std::vector<BannerSlot*> _slots;  // from left to right
    engine::RoutineHandle _start;
    int _wishes = 0;       // so far, of all banners
    int _newcomers = 0;    // came into sight one after the other
    bool _isOpen = false;  // the menu is seen
    bool _takesInput = false;
    float _gap = 0;          // units below the strip
    bool _isNeeded = false;  // a banner is there, or comes
    float _room = 0;         // 1: as high as banners are; without any there is none
    engine::Tween _roomChange;
};

}  // namespace banners
