#pragma once

#include "engine/scene/Node.h"

#include <any>
#include <optional>

namespace ui {

/// A pane: a part of a window with its own content and touches. Its functions are called at each step in the
/// window's life. While the window isn't on top, changes aren't reported to the pane, so it must read all its
/// data again in OnSubscribe.
class IWindowContentController {
public:
    virtual ~IWindowContentController() = default;

    virtual void OnInit(const std::any&) {}  // called once, with the data from the pane's owner
    virtual void ShowLogic() {}              // the window begins to appear
    virtual void OnSubscribe() {}            // the window is on top and takes input
    virtual void OnUnsubscribe() {}
    virtual void HideLogic() {}  // the window isn't visible any more
    virtual void OnOrientationChanged() {}
    virtual void OnUnload() {}  // called before the window is destroyed
};

/// A pane with its own template, for use in several windows, for example the awards.
class AbstractWindowContent : public engine::Component, public IWindowContentController {
public:
    void ShowLogic() override { GetNode().SetActive(true); }
    void HideLogic() override { GetNode().SetActive(false); }
};

/// A pane in the template of its window. It is on the same node as its view.
template <class ViewType>
class AbstractWindowContentController : public engine::Component, public IWindowContentController {
public:
    void OnSubscribe() final {
        _onTop.emplace();
        Follow();
    }
    void OnUnsubscribe() override { _onTop.reset(); }

protected:
    ViewType& View() const { return *Get<ViewType>(); }

    /// Called when the window is on top: the place to subscribe to events.
    virtual void Follow() {}
    /// The owner for subscriptions that are made in `Follow`. They end when another window is on top.
    const engine::Tracked& OnTop() const { return *_onTop; }

private:
    std::optional<engine::Tracked> _onTop;
};

}  // namespace ui
