#include "ui/windows/WindowRoot.h"

#include "ui/windows/SafeAreaBase.h"

#include <utility>

namespace ui {

void WindowRoot::PrepareRoot() {
    _canvasGroup = Get<engine::CanvasGroup>();
    _receiver = Get<engine::TouchReceiver>();
    SetRootTouchable(false);  // until the window is subscribed
    _showAnimation = Get<IShowAnimation>();
    _hideAnimation = Get<IHideAnimation>();
}

void WindowRoot::ShowRoot(bool playAnimation, Callback onVisible, Callback onComplete) {
    _isVisible = true;
    if (auto* area = _traits.SafeArea.Get(); area && !area->IsApplied()) area->Apply();
    if (playAnimation && _showAnimation) {
        _showAnimation->PlayShow(
            [this, onVisible = std::move(onVisible)] { ShowLogic(onVisible); }, std::move(onComplete));
        return;
    }
    ShowLogic([onVisible = std::move(onVisible), onComplete = std::move(onComplete)] {
        if (onVisible) onVisible();
        if (onComplete) onComplete();
    });
}

void WindowRoot::HideRoot(bool playAnimation, Callback onComplete) {
    _isVisible = false;
    if (playAnimation && _hideAnimation) {
        // It may have been shown again on its way out.
        const auto hide = [this] {
            if (!_isVisible) HideLogic({});
        };
        _hideAnimation->PlayHide(hide, std::move(onComplete));
    } else {
        HideLogic(onComplete);
    }
}

void WindowRoot::ShowLogic(const Callback& onComplete) {
    if (auto* group = _canvasGroup.Get()) {
        group->Alpha = 1;
        group->Interactable = group->BlocksTouches = true;
    } else {
        GetNode().SetActive(true);
    }
    GetNode().SetLast();
    if (onComplete) onComplete();
}

void WindowRoot::HideLogic(const Callback& onComplete) {
    if (auto* group = _canvasGroup.Get()) {
        group->Alpha = 0;
        group->Interactable = group->BlocksTouches = false;
    } else {
        GetNode().SetActive(false);
    }
    if (onComplete) onComplete();
}

void WindowRoot::SetRootTouchable(bool isTouchable) {
    if (auto* receiver = _receiver.Get()) receiver->SetEnabled(isTouchable);
}

void WindowRoot::TurnRoot(QuellScreenOrientation orientation) {
    if (auto* area = _traits.SafeArea.Get()) area->OnRotate(orientation);
}

}  // namespace ui
