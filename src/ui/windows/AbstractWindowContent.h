#pragma once

#include "engine/scene/Node.h"

#include <any>
#include <optional>

namespace ui {

/// One pane of a window: it shows a part of what goes on there and takes its touches. It hears of each step
/// in the window's life. Between two subscriptions it may have missed changes, so it reads anew what it
/// shows.
class IWindowContentController {
public:
    virtual ~IWindowContentController() = default;

    virtual void OnInit(const std::any&) {}  // once, with what the pane's owner has for it
    virtual void ShowLogic() {}              // the window begins to appear
    virtual void OnSubscribe() {}            // it stands on top and takes input
    virtual void OnUnsubscribe() {}
    virtual void HideLogic() {}  // the window is out of sight
    virtual void OnOrientationChanged() {}
    virtual void OnUnload() {}  // before it is destroyed
};

/// A pane with a template of its own, which several windows can show: awards, settings.
class AbstractWindowContent : public engine::Component, public IWindowContentController {
public:
    void ShowLogic() override { GetNode().SetActive(true); }
    void HideLogic() override { GetNode().SetActive(false); }
};

/// A pane that is a part of its window's template. It stands there beside what draws it.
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

    /// The window stands on top.
    virtual void Follow() {}
    /// Owns what is subscribed in Follow, until the window is covered or leaves.
    const engine::Tracked& OnTop() const { return *_onTop; }

private:
    std::optional<engine::Tracked> _onTop;
};

}  // namespace ui
