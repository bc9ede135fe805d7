#include "ui/windows/AbstractWindowView.h"

#include "ui/windows/SafeAreaBase.h"

#include <utility>

namespace ui {

void AbstractWindowView::Fields(AbstractWindowView& self, engine::Visitor& visit) {
    self._traits.Fields(visit);
    visit("orientation", self._orientation);
}

void AbstractWindowView::Init() {
    _canvasGroup = Get<engine::CanvasGroup>();
    _receiver = Get<engine::TouchReceiver>();
    if (auto* receiver = _receiver.Get()) receiver->SetEnabled(false);  // until it is subscribed
    _showAnimation = Get<IShowAnimation>();
    _hideAnimation = Get<IHideAnimation>();
}

void AbstractWindowView::Show(bool playAnimation, Callback onComplete) {
    _isShown = true;
    if (auto* area = _traits.SafeArea.Get(); area && !area->IsApplied()) area->Apply();
    if (playAnimation && _showAnimation) {
        _showAnimation->PlayShow([this] { ShowLogic({}); }, std::move(onComplete));
    } else {
        ShowLogic(onComplete);
    }
}

void AbstractWindowView::Hide(bool playAnimation, Callback onComplete) {
    _isShown = false;
    if (playAnimation && _hideAnimation) {
        // It may have been shown again on its way out.
        const auto hide = [this] {
            if (!_isShown) HideLogic({});
        };
        _hideAnimation->PlayHide(hide, std::move(onComplete));
    } else {
        HideLogic(onComplete);
    }
}

void AbstractWindowView::ShowLogic(const Callback& onComplete) {
    if (auto* group = _canvasGroup.Get()) {
        group->Alpha = 1;
        group->Interactable = group->BlocksTouches = true;
    } else {
        GetNode().SetActive(true);
    }
    GetNode().SetLast();
    if (onComplete) onComplete();
}

void AbstractWindowView::HideLogic(const Callback& onComplete) {
    if (auto* group = _canvasGroup.Get()) {
        group->Alpha = 0;
        group->Interactable = group->BlocksTouches = false;
    } else {
        GetNode().SetActive(false);
    }
    if (onComplete) onComplete();
}

void AbstractWindowView::Subscribe() {
    if (auto* receiver = _receiver.Get()) receiver->SetEnabled(true);
}

void AbstractWindowView::Unsubscribe() {
    if (auto* receiver = _receiver.Get()) receiver->SetEnabled(false);
    OnUnsubscribe();
}

void AbstractWindowView::OnOrientationChanged(QuellScreenOrientation orientation) {
    if (auto* area = _traits.SafeArea.Get()) area->OnRotate(orientation);
}

void AbstractWindowView::Unload() {
    OnUnload();
    engine::Destroy(GetNode());
}

void AbstractWindowView::OnDestroy() {
    if (const Callback callback = std::exchange(_finalizeCallback, {})) callback();
}

}  // namespace ui
