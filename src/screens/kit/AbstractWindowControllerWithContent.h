#pragma once

#include "engine/base/Ref.h"
#include "ui/windows/AbstractWindowController.h"

#include <memory>
#include <utility>
#include <vector>

namespace screens {

/// One pane of a window: it shows a part of what goes on there and takes its touches. It lives as long as
/// the window and hears of each step in the window's life. Between two subscriptions it may have missed
/// changes, so it reads anew what it shows.
class IWindowContentController : public engine::Tracked {
public:
    virtual void ShowLogic() {}    // the window begins to appear
    virtual void OnSubscribe() {}  // it stands on top and takes input
    virtual void OnUnsubscribe() {}
    virtual void HideLogic() {}  // the window begins to disappear
    virtual void OnOrientationChanged() {}
    virtual void OnUnload() {}
};

/// A pane whose drawing is a component in the window's template.
template <class ViewType>
class AbstractWindowContentController : public IWindowContentController {
public:
    explicit AbstractWindowContentController(ViewType& view) : View(view) {}

protected:
    engine::Ref<ViewType> View;  // goes with the window's view, perhaps while an answer is still on its way
};

/// A window made of panes. Derived windows add them in OnInit, and call these functions from their own.
template <class ViewType>
class AbstractWindowControllerWithContent : public ui::AbstractWindowController<ViewType> {
protected:
    using Base = ui::AbstractWindowController<ViewType>;

    template <class Pane, class... Args>
    Pane& AddContent(Args&&... args) {
        auto pane = std::make_unique<Pane>(std::forward<Args>(args)...);
        Pane& added = *pane;
        _contentControllers.push_back(std::move(pane));
        return added;
    }

    void OnSubscribe() override { ForAll(&IWindowContentController::OnSubscribe); }
    void OnUnsubscribe() override { ForAll(&IWindowContentController::OnUnsubscribe); }
    void OnShow(bool playAnimation, ui::Callback onComplete) override {
        Base::OnShow(playAnimation, std::move(onComplete));
        ForAll(&IWindowContentController::ShowLogic);
    }
    void OnHide(bool playAnimation, ui::Callback onComplete) override {
        Base::OnHide(playAnimation, std::move(onComplete));
        ForAll(&IWindowContentController::HideLogic);
    }
    void OnOrientationChanged(ui::QuellScreenOrientation) override {
        ForAll(&IWindowContentController::OnOrientationChanged);
    }
    void OnUnload() override { ForAll(&IWindowContentController::OnUnload); }

private:
    void ForAll(void (IWindowContentController::*hook)()) {
        for (const auto& pane : _contentControllers) (*pane.*hook)();
    }

    std::vector<std::unique_ptr<IWindowContentController>> _contentControllers;
};

}  // namespace screens
