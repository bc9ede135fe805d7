#include "ui/popups/QuellPopup.h"

#include "engine/run/Posted.h"

#include <utility>

namespace ui {

void QuellPopupView::Fields(engine::Visitor& visit) {
    AbstractWindowView::Fields(visit);
    VISIT(_rootCanvas, _plate, _picture, _title, _text, _button1, _button2);
}

void QuellPopupView::Fill(const QuellPopupData& data) {
    if (auto* canvas = _rootCanvas.Get()) canvas->Order = data.SortingOrder;
    _plate->SetActive(!data.Picture.empty());
    if (!data.Picture.empty()) _picture->SetSprite(engine::Assets().Get<engine::Sprite>(data.Picture));
    _title->SetKey(data.TitleKey);
    _text->SetKey(data.TextKey);
    _button1->Text().SetKey(data.Button1Data.ButtonTextKey);
    _button2->GetNode().SetActive(data.Button2Data.has_value());
    if (data.Button2Data) _button2->Text().SetKey(data.Button2Data->ButtonTextKey);
}

void QuellPopupView::Follow(const QuellPopupData& data) {
    const auto follow = [this](engine::Button& button, const Callback& click) {
        if (click) button.OnClick.Add(*this, click);
    };
    follow(*_button1, data.Button1Data.ButtonClick);
    if (data.Button2Data) follow(*_button2, data.Button2Data->ButtonClick);
}

void QuellPopupView::Unfollow() {
    _button1->OnClick.RemoveAll(*this);
    _button2->OnClick.RemoveAll(*this);
}

void QuellPopupController::Open(QuellPopupData data) {
    _hasOlderQuestion = Manager().IsOpened<QuellPopupController>();
    _data = std::move(data);
    if (IsShown()) GetWindowView().Fill(*_data);
}

void QuellPopupController::OnSubscribe() {
    if (!_data) {
        // The player has closed a newer message, and an older one would be shown again. But the older
        // message's data were dropped, so the popup closes.
        engine::Post(engine::Guard(*this, [this] { Manager().Back(); }));
        return;
    }
    GetWindowView().Follow(*_data);
}

void QuellPopupController::OnEscape() {
    if (!_data) return;
    const Callback back = _data->BackButtonClick.value_or(_data->Button1Data.ButtonClick);
    if (back) back();
}

void QuellPopupController::OnUnsubscribe() {
    if (HasView()) GetWindowView().Unfollow();
}

void QuellPopupController::OnShow(bool playAnimation, Callback onComplete) {
    if (_data) GetWindowView().Fill(*_data);
    AbstractWindowController::OnShow(playAnimation, std::move(onComplete));
}

void QuellPopupController::OnHide(bool playAnimation, Callback onComplete) {
    // A popup that is only covered by a screen keeps its data, because it is still open.
    if (_hasOlderQuestion || !Manager().IsOpened<QuellPopupController>()) _data.reset();
    AbstractWindowController::OnHide(playAnimation, std::move(onComplete));
}

}  // namespace ui
