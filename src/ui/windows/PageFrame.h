#pragma once

#include "engine/data/Keys.h"
#include "engine/draw/Masks.h"
#include "engine/input/Button.h"
#include "ui/kit/NavBarController.h"
#include "ui/windows/AbstractWindowContent.h"
#include "ui/windows/IWindowsManager.h"
#include "ui/windows/SafeAreas.h"

#include <memory>
#include <vector>

namespace ui {

/// The frame of all pages: a bar with title, back button and Done, on tablets also a panel over a darker
/// screen. It is on the root of kit/page. Templates that begin with kit/page contain only what is special:
///   <PageFrame titleKey="options_settings"/>
/// Below the bar are the entries of <EntryCards>, or a pane, which the Me hub can use, too:
///   <PageFrame titleKey="awards_title" pane="awards/pane"/>
/// The bar can have further buttons, which call the page's OnBarButton:
///   <PageFrame titleKey="awards_title" buttons="info; threeDots"/>
class PageFrame final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Raised for a tap on one of the bar's buttons. A tap beside a panel counts as Done.
    engine::Event<NavBarButtonType> ButtonTapped;

    /// The page's pane. Null: the page has entries instead.
    AbstractWindowContent* Pane() const { return _madePane.Get(); }

    /// The number of pages above each other, with this one. From the second page on there is a back button.
    int Depth() const { return _depth; }
    void SetDepth(int depth);

    void OnCreate() override;

private:
    engine::TextKey _titleKey;
    // Further buttons on the right of the bar. The first one is nearest to the edge or to Done.
    std::vector<NavBarButtonType> _buttons;
    std::shared_ptr<const engine::Template> _pane;
    engine::Ref<engine::Node> _list;  // contains the entries; a pane replaces it
    engine::Ref<AbstractWindowContent> _madePane;
    engine::Ref<NavBarController> _bar;
    engine::Ref<engine::Button> _outside;  // the dark area beside a panel
    // `_screenParts` are only shown when the page fills the screen, `_panelParts` only when it is a panel.
    std::vector<engine::Ref<engine::Node>> _screenParts, _panelParts;
    engine::Ref<engine::Rect> _frame;
    // The shape of a panel, which cuts off what scrolls behind its round corners.
    engine::Ref<engine::ShapeMask> _ground;
    engine::Ref<SafeAreaContent> _safeArea;
    engine::Vec2 _panelSize{480, 572};
    int _depth = 1;
};

/// The options for opening this page above the window that is on top now, which is a screen or another page.
OpenOptions PageOptions(IWindowsManager& windows, IWindowController& page);
/// Goes one page back.
void ClosePage(IWindowsManager& windows);
/// Closes all pages, as Done does.
void ClosePages(IWindowsManager& windows);

}  // namespace ui
