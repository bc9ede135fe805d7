#include "banners/frame/BannerFrame.h"

#include "ui/sound/PlaybackController.h"

#include <utility>

namespace banners {

void BannerFrame::Fields(engine::Visitor& visit) {
    VISIT(_titleKey, _buttonKey, _title, _button, _buttonText, _time, _countdown, _press);
}

void BannerFrame::OnCreate() {
    if (!_titleKey.empty()) SetTitle(_titleKey);
    if (!_buttonKey.empty()) SetButton(_buttonKey);
    _press->OnClick.Add(*this, [this] {
        ui::Playback().PlaySound(GetNode(), "button_click");
        Clicked.Raise();
    });
}

void BannerFrame::SetTitle(engine::TextKey textKey, std::vector<std::string> values) {
    _titleKey.clear();  // the title from the template isn't used any more
    _title->GetNode().SetActive(!textKey.empty());
    _title->SetKey(textKey, std::move(values));
}

void BannerFrame::SetButton(engine::TextKey textKey) {
    _buttonKey.clear();
    _button->SetActive(!textKey.empty());
    _buttonText->SetKey(textKey);
}

void BannerFrame::SetEnd(engine::Date end, core::ServerClock clock) {
    // Features often hide a banner when its countdown ends. The banner may be deleted before this callback
    // runs.
    _end.Start(end, engine::Guard(*this, [this] { _time->SetActive(false); }), std::move(clock));
    _countdown->Follow(_end);
    _time->SetActive(_end.Left().Ticks > 0);
}

void BannerFrame::RemoveEnd() {
    _end.Stop();
    _time->SetActive(false);
}

}  // namespace banners
