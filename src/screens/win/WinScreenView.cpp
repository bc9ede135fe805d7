#include "screens/win/WinScreenView.h"

#include <stdexcept>
#include <utility>

namespace screens {

void WinScreenView::Fields(WinScreenView& self, engine::Visitor& visit) {
    AbstractWindowView::Fields(self, visit);
    visit("animator", self._animator);
    visit("gamePreview", self._gamePreview);
    visit("next", self._next);
    visit("continue", self._continue);
    visit("main", self._main);
}

ui::QuellAnimatedButton& WinScreenView::Button(services::WinScreenButtonType type) {
    using enum services::WinScreenButtonType;
    switch (type) {
    case Next:
        return *_next;
    case Continue:
        return *_continue;
    case Main:
        return *_main;
    }
    throw std::invalid_argument("type");
}

void WinScreenView::ApplyLevelPreview(gameplay::WinPicture picture) {
    _gamePreview->SetTexture(std::move(picture.Board));
    _playArrowsAppear = std::move(picture.PlayArrowsAppear);
}

void WinScreenView::PlayShow(ui::Callback showLogic, ui::Callback onComplete) {
    _animator->AnimateBeforeInter(showLogic, [this, onComplete = std::move(onComplete)] {
        InterPlacementReached.Raise();
        onComplete();
    });
    if (_playArrowsAppear) _playArrowsAppear();
}

void WinScreenView::PlayHide(ui::Callback hideLogic, ui::Callback onComplete) {
    _animator->PlayHide(std::move(hideLogic), std::move(onComplete));
}

}  // namespace screens
