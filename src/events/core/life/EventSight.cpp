#include "events/core/life/EventSight.h"

#include "events/core/life/EventList.h"

#include <utility>

namespace events {

// ---- Its banner

void EventSight::BannerShown(std::string_view bannerType) {
    if (_event.Stage() == Stage::Gone) return;
    if (!_event.Has(EventFlag::BannerShown)) {
        _record.SetFlag(EventFlag::BannerShownWithReadyResources);
        _event.Note(EventFlag::BannerShown);
        if (_event.Info().IsReportedAsSeen) _event.Meta().Send("lo_start");
    }
    const bool isEnd = _event.State() == GeneralState::Finished && !_event.StaysForNow();
    if (isEnd) _event.Note(EventFlag::BannerShownAfterFinish);
    _bannerInSight = std::string(bannerType);
    if (!std::exchange(_isBannerReported, true)) {
        _event.Meta().Send("lo_show_banner", {_event.CanShowFullUi() ? "ready" : "loading", bannerType});
    }
}

void EventSight::BannerHidden() {
    if (_event.Stage() == Stage::Gone) return;
    _event.Note(EventFlag::BannerDisappearShown);
    _event.Remove();
}

void EventSight::OnSession() {
    _isBannerReported = false;
    if (const auto type = _bannerInSight) BannerShown(*type);
}

// ---- Its screen

bool EventSight::TakeFirstVisit() {
    return _list.TakeFirstVisit();
}

void EventSight::ScreenOpened() {
    _isScreenOpen = true;
    _event.Note(EventFlag::ScreenShown);
    _event.FirstSteps().OpenEventScreen();
}

/// And with it the popup that tells there of the win.
void EventSight::ScreenClosed() {
    _isScreenOpen = _isEndOpen = false;
    _event.Step();
}

// ---- Its popups

std::optional<PopupTopic> EventSight::WaitingPopup() const {
    if (_event.Stage() == Stage::Over && !_event.Has(EventFlag::FinishPopupShown)) {
        return _event.FinishReason() == FinishReason::Complete ? PopupTopic::Won : PopupTopic::Over;
    }
    const bool isKnown =
        _event.Has(EventFlag::PromoPopupShown) || _event.Has(EventFlag::ScreenShown) || _event.Locked();
    return _event.Stage() == Stage::Open && !isKnown ? std::optional(PopupTopic::Promo) : std::nullopt;
}

void EventSight::PopupShown(PopupTopic popup) {
    if (popup == PopupTopic::Promo) return _event.Note(EventFlag::PromoPopupShown);
    _isEndOpen = true;
    _record.SetFlag(EventFlag::FinishPopupShown);
    _event.StaysForNow() ? _list.Save() : _list.Leave(_record);
}

void EventSight::PopupClosed(PopupTopic popup) {
    if (popup == PopupTopic::Promo) return;
    _isEndOpen = false;
    _event.Step();
}

}  // namespace events
