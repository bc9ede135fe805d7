#include "ui/popups/LoadingScreens.h"

#include <utility>

namespace ui {

namespace {

void Run(const Callback& callback) {
    if (callback) callback();
}

}  // namespace

void LoadingScreen::Fields(LoadingScreen& self, engine::Visitor& visit) {
    AbstractWindowViewController::Fields(self, visit);
    visit("backButton", self._backButton);
}

void LoadingScreen::OnInit() {
    _backButton->OnClick.Add(*this, [this] { Manager().Back(); });
}

void LoadingScreen::HideLogic(const Callback& onComplete) {
    Run(std::exchange(_screenClosed, {}));
    AbstractWindowViewController::HideLogic(onComplete);
}

void QuellLoadingScreenView::Fields(QuellLoadingScreenView& self, engine::Visitor& visit) {
    AbstractWindowView::Fields(self, visit);
    visit("backButton", self._backButton);
    visit("canvas", self._canvas);
}

void QuellLoadingScreenView::OnSubscribe(const Callback& onBack) {
    _backButton->OnClick.Add(*this, onBack);
}

void QuellLoadingScreenView::OnUnsubscribe() {
    _backButton->OnClick.RemoveAll(*this);
}

void QuellLoadingScreenView::SetSortingOrder(int order) {
    _canvas->Order = order;
}

void QuellLoadingScreenController::Open(QuellLoadingScreenData data) {
    _data = std::move(data);
    if (_data.SortingOrder) GetWindowView().SetSortingOrder(*_data.SortingOrder);
}

void QuellLoadingScreenController::OnSubscribe() {
    const Callback back = [this] { GoBack(); };
    GetWindowView().OnSubscribe(back);
    Manager().SetOnEscape(back);
    Run(_data.OnSubscribe);
}

void QuellLoadingScreenController::OnUnsubscribe() {
    Run(_data.OnUnsubscribe);
}

void QuellLoadingScreenController::OnShow(bool playAnimation, Callback onComplete) {
    AbstractWindowController::OnShow(playAnimation, std::move(onComplete));
    Run(_data.OnShow);
}

void QuellLoadingScreenController::OnHide(bool playAnimation, Callback onComplete) {
    AbstractWindowController::OnHide(playAnimation, std::move(onComplete));
    Run(_data.OnClose);
}

void QuellLoadingScreenController::GoBack() {
    const Callback onBack = _data.OnBackButtonClick;  // going back may bring new data
    if (_data.NeedBackInvokeOnBackButtonClick) Manager().Back();
    Run(onBack);
}

}  // namespace ui
