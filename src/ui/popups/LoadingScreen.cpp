#include "ui/popups/LoadingScreen.h"

#include <utility>

namespace ui {

namespace {

void Run(const Callback& callback) {
    if (callback) callback();
}

}  // namespace

void LoadingScreen::Fields(engine::Visitor& visit) {
    AbstractWindowViewController::Fields(visit);
    VISIT(_backButton);
}

void LoadingScreen::Open(QuellLoadingScreenData data) {
    _data = std::move(data);
    if (_data.SortingOrder) Get<engine::Canvas>()->Order = *_data.SortingOrder;
}

void LoadingScreen::OnInit() {
    _backButton->OnClick.Add(*this, &LoadingScreen::GoBack);
}

void LoadingScreen::OnSubscribe() {
    Run(_data.OnSubscribe);
}

void LoadingScreen::OnUnsubscribe() {
    Run(_data.OnUnsubscribe);
}

void LoadingScreen::ShowLogic(const Callback& onComplete) {
    AbstractWindowViewController::ShowLogic(onComplete);
    Run(_data.OnShow);
}

void LoadingScreen::HideLogic(const Callback& onComplete) {
    Run(std::exchange(_data.OnClose, {}));
    AbstractWindowViewController::HideLogic(onComplete);
}

void LoadingScreen::GoBack() {
    const Callback onBack = _data.OnBackButtonClick;  // the function may open the screen again with new data
    if (_data.NeedBackInvokeOnBackButtonClick) Manager().Back();
    Run(onBack);
}

}  // namespace ui
