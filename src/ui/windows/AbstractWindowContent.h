#pragma once

#include "engine/scene/Node.h"

#include <any>

namespace ui {

/// One pane of a window: it shows a part of what goes on there and takes its touches. It hears of each step
/// in the window's life. Between two subscriptions it may have missed changes, so it reads anew what it
/// shows.
class IWindowContentController {
public:
    virtual ~IWindowContentController() = default;

    virtual void ShowLogic() {}    // the window begins to appear
    virtual void OnSubscribe() {}  // it stands on top and takes input
    virtual void OnUnsubscribe() {}
    virtual void HideLogic() {}  // the window begins to disappear
    virtual void OnOrientationChanged() {}
    virtual void OnUnload() {}  // before it is destroyed
};

/// A pane with a template of its own, which several windows can show: awards, settings. The window makes it,
/// calls OnInit once and drives it from then on.
class AbstractWindowContent : public engine::Component, public IWindowContentController {
public:
    virtual void OnInit(const std::any&) {}  // what the pane's owner has for it
    void ShowLogic() override { GetNode().SetActive(true); }
    void HideLogic() override { GetNode().SetActive(false); }
};

/// A pane that is a part of its window's template: the component that draws it is given.
template <class ViewType>
class AbstractWindowContentController : public engine::Tracked, public IWindowContentController {
public:
    explicit AbstractWindowContentController(ViewType& view) : View(view) {}

protected:
    engine::Ref<ViewType> View;  // goes with the window's view, perhaps while an answer is still on its way
};

}  // namespace ui
