#include "ui/popups/SlidedPopUpVc.h"

#include <algorithm>

namespace ui {

void SlidedPages::TutorialPage::Fields(engine::Visitor& visit) {
    VISIT(Id, Page);
}

void SlidedPages::Fields(engine::Visitor& visit) {
    VISIT(Pages);
}

std::string SlidedPages::Faults() const {
    if (Pages.empty()) return "pages has none";
    const bool isWhole =
        std::ranges::all_of(Pages, [](const TutorialPage& page) { return page.Page != nullptr; });
    return isWhole ? "" : "pages has one without a page";
}

void SlidedPopUp::Fields(engine::Visitor& visit) {
    AbstractWindowViewController::Fields(visit);
    VISIT(_activeButton, _nextTextKey, _okTextKey, _slides);
}

void SlidedPopUp::OnInit() {
    _slides->Turned.Add(*this, &SlidedPopUp::OnTurned);
    _activeButton->OnClick.Add(*this, [this] {
        if (_slides->IsTurning()) return;  // the second tap of two isn't meant for the next page
        const bool isLastPage = _slides->CurrentPage() + 1 >= _slides->PageCount();
        OnButton(isLastPage);
        if (!isLastPage) return Turn(1);
        RequestButtonSound();
        ClosePopUp();
    });
}

void SlidedPopUp::ShowLogic(const Callback& onComplete) {
    _slides->SetPages(_pages ? static_cast<int>(_pages->Pages.size()) : 0,
        [this, pages = _pages](int index, engine::Node& parent) {
            const auto& [id, page] = pages->Pages[index];
            engine::Node& made = engine::Instantiate(*page, &parent);
            engine::RectOf(made).Fill();
            OnPageMade(id, made);
        });
    ShowButton();
    AbstractWindowViewController::ShowLogic(onComplete);
}

void SlidedPopUp::ShowButton() {
    const bool isLast = _slides->CurrentPage() + 1 >= _slides->PageCount();
    _activeButton->Text().SetKey(isLast ? _okTextKey : _nextTextKey);
}

void SlidedPopUp::Turn(int pages) {
    const int from = _slides->CurrentPage();
    if (_slides->TurnTo(from + pages)) OnTurned(from + pages, from);
}

void SlidedPopUp::Snap(int targetSlideIndex) {
    if (!_slides->TurnTo(targetSlideIndex, false)) return;
    ShowButton();
    SendOnBoardingStep(targetSlideIndex + 1, targetSlideIndex + 1);
}

void SlidedPopUp::OnTurned(int page, int from) {
    if (page != from) RequestButtonSound();
    ShowButton();
    SendOnBoardingStep(page + 1, from + 1);
}

}  // namespace ui
