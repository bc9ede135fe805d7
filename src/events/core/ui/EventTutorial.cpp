#include "events/core/ui/EventTutorial.h"

#include "engine/draw/Canvas.h"
#include "ui/sound/PlaybackController.h"

#include <utility>

namespace events {

void EventTutorial::Fields(engine::Visitor& visit) {
    SlidedPopUp::Fields(visit);
    VISIT(_title);
}

void EventTutorial::OnOpen() {
    _data = *Settings();
    Get<core::FeatureScope>()->Use(_data.Feature);
    Get<engine::Canvas>()->Order = _data.SortingOrder;
    _title->SetKey(_data.TitleKey);
    SetButtonTexts(_data.NextKey, _data.DoneKey);
}

void EventTutorial::AfterHide() {
    SlidedPopUpVc::AfterHide();
    if (Settings()) return;  // the tutorial is still open, but another window covers it
    if (auto closed = std::exchange(_data, {}).Closed) Manager().OpenNext(std::move(closed));
}

void EventTutorial::RequestButtonSound() {
    ui::Playback().PlaySound(GetNode(), "button_click");
}

void EventTutorial::OnButton(bool isLastPage) {
    if (_data.Pressed) _data.Pressed(isLastPage);
}

void EventTutorial::SendOnBoardingStep(int stepNumber, int) {
    if (_data.Turned) _data.Turned(stepNumber - 1);
}

}  // namespace events
