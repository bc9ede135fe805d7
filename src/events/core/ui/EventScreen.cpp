#include "events/core/ui/EventScreen.h"

#include "ui/sound/PlaybackController.h"

#include <utility>

namespace events {

void EventScreen::Fields(engine::Visitor& visit) {
    AbstractWindowViewController::Fields(visit);
    VISIT(_title, _time, _countdown, _back, _info, _play);
}

void EventScreen::OnInit() {
    _back->OnClick.Add(*this, &EventScreen::GoBack);
    _info->OnClick.Add(*this, [this] {
        Click();
        _event.ShowTutorial(true);
    });
}

void EventScreen::Enter(EventScreenData event) {
    _event = std::move(event);
    GetNode().GetOrAdd<core::FeatureScope>().Use(_event.Content);
    if (!_event.WithFade) {
        _showAnimation = nullptr;
        _hideAnimation = nullptr;
    }
    _time->GetNode().SetActive(false);
    if (_event.End) SetEnd(*_event.End);
}

void EventScreen::SetEnd(engine::Date end) {
    const auto showTime = [this](bool isShown) { _time->GetNode().SetActive(isShown); };
    _end.Start(end, [showTime] { showTime(false); });
    _countdown->Follow(_end);
    showTime(_end.Left().Ticks > 0);
}

void EventScreen::OnUnload() {
    _end.Stop();
    if (const auto closed = std::exchange(_event.Closed, {})) closed();
}

void EventScreen::Click() {
    ui::Playback().PlaySound(GetNode(), _click);
}

void EventScreen::GoBack() {
    Click();
    _event.Back();
}

}  // namespace events
