#include "ui/windows/PageFrame.h"

#include "core/runtime/ScreenUtils.h"
#include "engine/assets/Assets.h"
#include "ui/windows/Transitions.h"

#include <utility>

namespace ui {

namespace {

constexpr float PanelTop = 10;

/// Moves a page over what lies below it, or away from there, as the device does it.
class PageTransition final : public IWindowTransition {
public:
    explicit PageTransition(QuellTransitionType type) : _type(type) {}
    void Transition(engine::Node& oldWindow, engine::Node& newWindow, Callback onComplete) override;

private:
    QuellTransitionType _type;
};

void PageTransition::Transition(engine::Node& oldWindow, engine::Node& newWindow, Callback onComplete) {
    using enum QuellTransitionDirection;
    const bool isForward = _type == QuellTransitionType::Forward;
    const auto* page = (isForward ? newWindow : oldWindow).Get<PageFrame>();
    const auto* below = (isForward ? oldWindow : newWindow).Get<PageFrame>();
    if (page && page->IsPanel()) {
        const auto type = below && below->IsPanel() ? ModalOpenType::Change : ModalOpenType::New;
        ModalWindowTransition(_type, type).Transition(oldWindow, newWindow, std::move(onComplete));
    } else if (below || (page && page->IsScreen())) {
        QuellTransitionWithFading(_type, isForward ? FromRightToLeft : FromLeftToRight)
            .Transition(oldWindow, newWindow, std::move(onComplete));
    } else {
        QuellTransition(_type, isForward ? DownToUp : UpToDown)
            .Transition(oldWindow, newWindow, std::move(onComplete));
    }
}

PageFrame* FrameOf(const IWindowController* window) {
    const engine::Node* root = window ? window->GetView() : nullptr;
    return root ? root->Get<PageFrame>() : nullptr;
}

}  // namespace

void PageFrame::Fields(PageFrame& self, engine::Visitor& visit) {
    visit("titleKey", self._titleKey);
    visit("isScreen", self._isScreen);
    visit("pane", self._pane);
    visit("list", self._list);
    visit("bar", self._bar);
    visit("outside", self._outside);
    visit("screenParts", self._screenParts);
    visit("panelParts", self._panelParts);
    visit("frame", self._frame);
    visit("safeArea", self._safeArea);
    visit("panelSize", self._panelSize);
}

bool PageFrame::IsPanel() const {
    return !_isScreen && core::ScreenUtils::IsTablet();
}

void PageFrame::OnCreate() {
    for (const auto& part : _screenParts) part->SetActive(!IsPanel());
    for (const auto& part : _panelParts) part->SetActive(IsPanel());
    if (IsPanel()) {
        _frame->Anchors = {};
        _frame->SizeDelta = _panelSize;
        // A panel keeps away from the screen's edges by itself, and its bar from the panel's.
        _safeArea->SetEnabled(false);
        engine::RectOf(_safeArea->GetNode()).SetOffsets({}, {0, -PanelTop});
    }
    if (_pane) {
        engine::Node& place = *_list->Parent();
        _madePane = engine::Instantiate(*_pane, &place).Get<AbstractWindowContent>();
        engine::RectOf(_madePane->GetNode()).Fill();
        engine::RectOf(_madePane->GetNode()).SetOffsets({}, {0, -_bar->GetPreferredHeight()});
        _list->SetActive(false);
    }
    if (!_titleKey.empty()) _bar->SetTitleKey(_titleKey);
    _bar->Subscribe([this](NavBarButtonType type) { ButtonTapped.Raise(type); });
    _outside->OnClick.Add(*this, [this] { ButtonTapped.Raise(NavBarButtonType::DoneText); });
    SetDepth(1);
}

void PageFrame::SetDepth(int depth) {
    using enum NavBarButtonType;
    _depth = depth;
    std::vector<NavBarButtonType> left, right;
    if (_isScreen || depth > 1) left = {LeftArrowBack};
    if (!_isScreen) right = {DoneText};
    _bar->SetButtons(left, right);
}

OpenOptions PageOptions(IWindowsManager& windows, IWindowController& page) {
    const PageFrame* below = FrameOf(windows.GetTop());
    PageFrame& frame = *FrameOf(&page);
    frame.SetDepth(below ? below->Depth() + 1 : 1);
    // A panel leaves the screen below it drawn; the next page takes its place.
    return {.IsPopup = frame.IsPanel() && !(below && below->IsPanel()),
        .Transition = std::make_shared<PageTransition>(QuellTransitionType::Forward)};
}

void ClosePage(IWindowsManager& windows) {
    windows.Back(std::make_shared<PageTransition>(QuellTransitionType::Back));
}

void ClosePages(IWindowsManager& windows) {
    const PageFrame* frame = FrameOf(windows.GetTop());
    if (!frame || frame->Depth() == 1) return ClosePage(windows);
    windows.Back(frame->Depth(), std::make_shared<PageTransition>(QuellTransitionType::Back));
}

}  // namespace ui
