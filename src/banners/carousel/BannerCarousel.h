#pragma once

#include "banners/carousel/BannerMoves.h"
#include "banners/carousel/BannerQueue.h"
#include "banners/carousel/BannersProviderController.h"
#include "engine/run/Routine.h"
#include "ui/kit/DeviceSpecific.h"

#include <optional>
#include <vector>

namespace banners {

/// assets/banners/carousel.xml
struct CarouselSettings {
    static void Fields(CarouselSettings& self, engine::Visitor& visit) { visit("value", self.Value); }
    ui::DeviceSpecificValue<BannersLayoutSettings> Value;
};

/// The strip of banners in the menu. It shows what the features want, one movement at a time; who wants
/// nothing new meanwhile is told when his banner has come or gone. Without a banner it takes no room.
///
///     _carousel->Start(isFirstMenu);   // the menu is shown
///     _carousel->SetTakesInput(true);  // and on top
///     _carousel->Stop();               // another window covers it
class BannerCarousel final : public engine::Component, public engine::LayoutSource {
public:
    static void Fields(BannerCarousel& self, engine::Visitor& visit);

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
    void OnLate(float) override { UpdateFocus(); }
    void OnDestroy() override;

private:
    void Add(Banner& banner);
    void Open(bool isAnimated);
    void Work();
    /// Changes the strip by hand. What that ends and begins waits until the change is whole.
    void Change(const std::function<void()>& change);
    /// One that has reached what is wanted of it, and has told nobody yet.
    Banner* FindDone() const;
    bool IsDone(const Banner& banner) const;
    bool IsMoving() const;
    void RunNext();
    void ReturnAfterNewcomers();

    BannerSlot* SlotOf(const Banner& banner) const;
    BannerSlot* MakeSlot(Banner& banner);
    void UseSettings();
    void UpdateFocus();
    void UpdateRoom();

    std::shared_ptr<const CarouselSettings> _settings;
    engine::Ref<BannerScroll> _scroll;

    std::vector<Banner*> _banners;
    std::vector<BannerSlot*> _slots;
    BannerOrder _order;
    BannerQueue _queue;
    std::optional<BannerMoves> _moves;
    engine::RoutineHandle _start;
    int _newcomers = 0;       // came into sight one after the other
    bool _isOpen = false;     // the menu is seen
    bool _isWorking = false;  // somebody further up in the calls goes on
    bool _takesInput = false;
    float _gap = 0;   // units below the strip
    float _room = 0;  // 1: as high as banners are; without any there is none
    engine::Tween _roomChange;
};

}  // namespace banners
