#include "events/core/ui/LiveBanner.h"

#include "banners/carousel/BannersProviderController.h"
#include "core/runtime/DateNumbers.h"
#include "core/runtime/Delays.h"

#include <utility>

namespace events {

LiveBanner::LiveBanner(LiveEvent& event, std::function<void()> tap) : _event(event), _tap(std::move(tap)) {
    _event.Changed.Add(*this, &LiveBanner::Follow);
    Follow();
}

EventBannerState LiveBanner::State() const {
    if (_event.Locked()) return EventBannerState::Locked;
    if (_event.Progress().Position().IsComplete) return EventBannerState::Done;
    return _event.State() == GeneralState::Finished ? EventBannerState::Over : EventBannerState::Play;
}

void LiveBanner::Follow() {
    if (_event.CanShowBanner()) {
        if (!_banner) {
            const EventFace face = EventFace::Of(_event);
            auto data = MakeEventBanner(face);
            if (!data.Template) return;
            data.StartDate = core::FromLocalSeconds(_event.StartDate());
            data.WasShownBefore = _event.Has(EventFlag::BannerShown);
            data.Click = _tap;
            data.Fill = [this, &shown = _event](banners::BannerFrame& frame) {
                FillEventBanner(frame, EventFace::Of(shown), State());
                shown.BannerCame();
            };
            _type = TypeOfEventBanner(face);
            _banner.emplace(std::move(data));
            _banner->FocusChanged.Add(*this, [this, &seen = _event](bool hasFocus) {
                if (hasFocus) {
                    seen.BannerShown(_type);
                } else {
                    seen.BannerCovered();
                }
            });
            _game.AddTo<banners::BannersProviderController>(*_banner);
        }
        if (_banner->IsWanted()) {
            _banner->Refresh();
        } else {
            _banner->Show();
        }
    } else if (_banner && _banner->IsWanted()) {
        // `BannerHidden` is called in the next frame, because it may end the event and delete this banner.
        _banner->Hide(true, [this] { core::DelayFrames(*this, [this] { _event.BannerHidden(); }); });
    }
}

}  // namespace events
