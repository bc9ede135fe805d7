#pragma once

#include "engine/data/Keys.h"
#include "engine/draw/Masks.h"
#include "engine/input/Button.h"
#include "ui/kit/NavBarController.h"
#include "ui/windows/AbstractWindowContent.h"
#include "ui/windows/IWindowsManager.h"
#include "ui/windows/SafeAreas.h"

#include <memory>
#include <string>
#include <vector>

namespace ui {

/// What all pages have: the bar with title, way back and Done, on tablets a panel over the dimmed screen.
/// It stands on the root of kit/page; templates that begin there say what is special:
///   <PageFrame titleKey="options_settings"/>
/// Below the bar are the entries of <EntryCards>, or a pane that the Me hub may show, too:
///   <PageFrame titleKey="awards_title" pane="awards/pane"/>
/// Its bar can have further buttons, of which the page hears in OnBarButton:
///   <PageFrame titleKey="awards_title" buttons="info; threeDots"/>
class PageFrame final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    NavBarController& Bar() const { return *_bar; }
    /// One of the bar's buttons. A tap beside a panel means Done.
    engine::Event<NavBarButtonType> ButtonTapped;

    /// None: the page has entries.
    AbstractWindowContent* Pane() const { return _madePane.Get(); }

    bool IsPanel() const;
    bool IsScreen() const { return _isScreen; }
    /// How many pages lie on one another, with this one. From the second on there is a way back.
    int Depth() const { return _depth; }
    void SetDepth(int depth);

    void OnCreate() override;
    void OnResized() override;

private:
    engine::TextKey _titleKey;
    std::vector<NavBarButtonType> _buttons;  // on the right, from the edge or from Done inwards
    bool _isScreen = false;                  // fills tablets, too, and has a way back in place of Done
    std::shared_ptr<const engine::Template> _pane;
    engine::Ref<engine::Node> _list;  // of the entries; a pane takes its place
    engine::Ref<AbstractWindowContent> _madePane;
    engine::Ref<NavBarController> _bar;
    engine::Ref<engine::Button> _outside;                              // the dimmed screen beside a panel
    std::vector<engine::Ref<engine::Node>> _screenParts, _panelParts;  // each only there on one of the two
    engine::Ref<engine::Rect> _frame;
    engine::Ref<engine::ShapeMask> _ground;  // of a panel; it cuts off what scrolls behind its round corners
    engine::Ref<SafeAreaContent> _safeArea;
    engine::Vec2 _panelSize{480, 572};
    float _widest = 620;  // of what lies below the bar: wider rows are hard to read; 0: no limit
    int _depth = 1;
};

/// How to open that page now: over a screen or over another page.
OpenOptions PageOptions(IWindowsManager& windows, IWindowController& page);
/// Back to what lies below the page on top.
void ClosePage(IWindowsManager& windows);
/// Back to the screen below all pages: Done.
void ClosePages(IWindowsManager& windows);

}  // namespace ui
