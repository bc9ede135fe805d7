#include "ui/popups/SlidedPopUpVc.h"

#include "core/runtime/Delays.h"
#include "engine/scene/Clone.h"
#include "engine/tween/Targets.h"

#include <algorithm>

namespace ui {

namespace {

constexpr float SlideDuration = 0.33f;

}  // namespace

void SlidedPages::TutorialPage::Fields(TutorialPage& self, engine::Visitor& visit) {
    visit("id", self.Id);
    visit("page", self.Page);
}

void SlidedPages::Fields(SlidedPages& self, engine::Visitor& visit) {
    visit("pages", self.Pages);
}

void SlidedPopUp::Fields(SlidedPopUp& self, engine::Visitor& visit) {
    AbstractWindowViewController::Fields(self, visit);
    visit("activeButton", self._activeButton);
    visit("nextTextKey", self._nextTextKey);
    visit("okTextKey", self._okTextKey);
    visit("slides", self._slides);
    visit("pageActiveDot", self._pageActiveDot);
    visit("notActiveDot", self._notActiveDot);
}

void SlidedPopUp::ShowLogic(const Callback& onComplete) {
    engine::Kill(_scrollAnimation);
    BuildPages();
    ShowDots();
    _currentSlideIndex = 0;
    ShowPage(0);
    _slides->Content->Pos = {};
    AbstractWindowViewController::ShowLogic(onComplete);
}

void SlidedPopUp::BuildPages() {
    const auto pages = _pages ? _pages->Pages : std::vector<SlidedPages::TutorialPage>();
    _slidesCount = std::max(static_cast<int>(pages.size()), 1);
    // The row is as many viewports wide as it has pages, whatever the device.
    engine::Rect& row = *_slides->Content;
    row.Anchors.Max.X = static_cast<float>(_slidesCount);

    auto leftovers = std::exchange(_activePages, {});
    float place = 0;
    for (const auto& [id, page] : pages) {
        engine::Node* kept = leftovers[id].Get();
        engine::Node& node = kept ? *kept : engine::Instantiate(*page, &row.GetNode());
        leftovers.erase(id);
        _activePages[id] = node;
        engine::Rect& rect = engine::RectOf(node);
        rect.Fill();
        rect.Anchors.Min.X = place / row.Anchors.Max.X;
        rect.Anchors.Max.X = ++place / row.Anchors.Max.X;
    }
    for (const auto& [id, page] : leftovers) {
        if (page) engine::Destroy(*page);
    }
}

void SlidedPopUp::ShowDots() {
    engine::Node& dots = *_pageActiveDot->Parent();
    dots.SetActive(_slidesCount > 1);
    while (static_cast<int>(dots.Children().size()) < _slidesCount) engine::Clone(*_notActiveDot, &dots);
    _pageActiveDot->SetIndex(0);
    int place = 0;
    for (const auto& dot : dots.Children()) dot->SetActive(place++ < _slidesCount);
}

void SlidedPopUp::ShowPage(int page) {
    _pageActiveDot->SetIndex(page);
    _activeButton->Text().SetKey(page + 1 == _slidesCount ? _okTextKey : _nextTextKey);
}

float SlidedPopUp::PlaceOf(int page) const {
    return -static_cast<float>(page) * _slides->Content->Width() / static_cast<float>(_slidesCount);
}

void SlidedPopUp::OnInit() {
    _activeButton->OnClick.Add(*this, [this] {
        if (_currentSlideIndex + 1 < _slidesCount) return Turn(1);
        RequestButtonSound();
        ClosePopUp();
    });
}

void SlidedPopUp::OnSubscribe() {
    Manager().SetOnEscape([this] { Turn(-1); });
}

void SlidedPopUp::OnOrientationChanged(QuellScreenOrientation) {
    core::DelayFrames(*this, [this] {
        engine::Kill(_scrollAnimation);
        _slides->Content->Pos.X = PlaceOf(_currentSlideIndex);
    });
}

void SlidedPopUp::OnLate(float) {
    if (_slides->IsDragged() == _isDragged) return;
    _isDragged = _slides->IsDragged();
    const float place = _slides->Content->Pos.X;
    if (_isDragged) {
        _isAborted = _scrollAnimation.Playing();
        engine::Kill(_scrollAnimation);
        _dragStart = place;
    } else if (place != _dragStart) {
        Turn(place > _dragStart ? -1 : 1);
    } else if (_isAborted) {
        MoveTo(_currentSlideIndex, _currentSlideIndex);
    }
}

void SlidedPopUp::Turn(int pages) {
    const int target = _currentSlideIndex + pages;
    if (target < 0 || target >= _slidesCount) {
        if (_isAborted) MoveTo(_currentSlideIndex, _currentSlideIndex);
        return;
    }
    RequestButtonSound();
    MoveTo(target, std::exchange(_currentSlideIndex, target));
}

void SlidedPopUp::MoveTo(int page, int from) {
    _isAborted = false;
    ShowPage(page);
    SendOnBoardingStep(page + 1, from + 1);
    engine::Kill(_scrollAnimation);
    _scrollAnimation = engine::MoveX(*_slides->Content, PlaceOf(page), SlideDuration).Unscaled();
}

}  // namespace ui
