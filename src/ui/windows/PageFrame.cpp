#include "ui/windows/PageFrame.h"

#include "core/runtime/ScreenUtils.h"
#include "engine/assets/Assets.h"
#include "engine/draw/Image.h"
#include "ui/windows/Transitions.h"

#include <utility>

namespace ui {

namespace {

constexpr float PanelTop = 10;

/// The PageFrame of a window, for counting the pages that are open above each other. Null if the window isn't
/// a page.
PageFrame* PageIn(const engine::Node* window) {
    return window ? window->Get<PageFrame>() : nullptr;
}

/// Moves a page over the window below it, or away from it. Phones and tablets have different movements.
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
    const auto* below = PageIn(isForward ? &oldWindow : &newWindow);
    if (core::ScreenUtils::IsTablet()) {
        ModalWindowTransition(_type, below ? ModalOpenType::Change : ModalOpenType::New)
            .Transition(oldWindow, newWindow, std::move(onComplete));
    } else if (below) {
        QuellTransitionWithFading(_type, isForward ? FromRightToLeft : FromLeftToRight)
            .Transition(oldWindow, newWindow, std::move(onComplete));
    } else {
        QuellTransition(_type, isForward ? DownToUp : UpToDown)
            .Transition(oldWindow, newWindow, std::move(onComplete));
    }
}

}  // namespace

void PageFrame::Fields(engine::Visitor& visit) {
    VISIT(_titleKey,
        _buttons,
        _pane,
        _list,
        _bar,
        _outside,
        _screenParts,
        _panelParts,
        _frame,
        _ground,
        _safeArea,
        _panelSize);
}

void PageFrame::OnCreate() {
    const bool isPanel = core::ScreenUtils::IsTablet();
    for (const auto& part : _screenParts) part->SetActive(!isPanel);
    for (const auto& part : _panelParts) part->SetActive(isPanel);
    if (isPanel) {
        _frame->Anchors = {};
        _frame->SizeDelta = _panelSize;
        _ground->SetEnabled(true);
        _ground->Get<engine::Image>()->SetEnabled(true);
        // A panel has its own distance from the screen's edges, so the device's insets don't matter to it.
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
    std::vector<NavBarButtonType> left, right = _buttons;
    if (depth > 1) left = {LeftArrowBack};
    right.insert(right.begin(), DoneText);
    _bar->SetButtons(left, right);
}

OpenOptions PageOptions(IWindowsManager& windows, IWindowController& page) {
    const auto* top = windows.GetTop();
    const PageFrame* below = PageIn(top ? top->GetView() : nullptr);
    auto& frame = *page.GetView()->Get<PageFrame>();
    frame.SetDepth(below ? below->Depth() + 1 : 1);
    // Only the first page in a panel is a popup: the screen below stays visible. The next page replaces the
    // first one in the panel.
    return {.IsPopup = core::ScreenUtils::IsTablet() && !below,
        .Transition = std::make_shared<PageTransition>(QuellTransitionType::Forward)};
}

void ClosePage(IWindowsManager& windows) {
    windows.Back(std::make_shared<PageTransition>(QuellTransitionType::Back));
}

void ClosePages(IWindowsManager& windows) {
    const auto* top = windows.GetTop();
    const PageFrame* page = PageIn(top ? top->GetView() : nullptr);
    if (!page || page->Depth() == 1) return ClosePage(windows);
    windows.Back(page->Depth(), std::make_shared<PageTransition>(QuellTransitionType::Back));
}

}  // namespace ui
