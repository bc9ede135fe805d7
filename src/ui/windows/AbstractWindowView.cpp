#include "ui/windows/AbstractWindowView.h"

#include "ui/windows/SafeAreaBase.h"

#include <utility>

namespace ui {

void AbstractWindowView::Init() {
    _canvasGroup = Get<engine::CanvasGroup>();
    _receiver = Get<engine::TouchReceiver>();
    SetTouchable(false);  // the view takes no touches until the window is subscribed
    _showAnimation = Get<IShowAnimation>();
    _hideAnimation = Get<IHideAnimation>();
    for (auto* pane : GetNode().AllBelow<IWindowContentController>()) {
        pane->OnInit({});
        _panes.emplace_back(pane);
    }
}

void AbstractWindowView::TellPanes(void (IWindowContentController::*hook)()) const {
    for (const auto& pane : _panes) {
        if (pane) ((*pane).*hook)();
    }
}

void AbstractWindowView::SetTouchable(bool isTouchable) {
    if (_receiver) _receiver->SetEnabled(isTouchable);
}

void AbstractWindowView::OnRotate(QuellScreenOrientation orientation) {
    if (auto* area = _traits.SafeArea.Get()) area->OnRotate(orientation);
}

void AbstractWindowView::Appear(bool playAnimation, Callback onVisible, Callback onComplete) {
    _isVisible = true;
    if (auto* area = _traits.SafeArea.Get(); area && !area->IsApplied()) area->Apply();
    const auto show = [this, onVisible = std::move(onVisible)] {
        TellPanes(&IWindowContentController::ShowLogic);
        ShowLogic(onVisible);
    };
    if (playAnimation && _showAnimation) return _showAnimation->PlayShow(show, std::move(onComplete));
    show();
    onComplete();
}

void AbstractWindowView::Disappear(bool playAnimation, Callback onComplete) {
    _isVisible = false;
    const auto hide = [this] {
        if (_isVisible) return;  // the window was shown again while it was closing
        HideLogic({});
        TellPanes(&IWindowContentController::HideLogic);
    };
    if (playAnimation && _hideAnimation) return _hideAnimation->PlayHide(hide, std::move(onComplete));
    hide();
    onComplete();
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

}  // namespace ui
