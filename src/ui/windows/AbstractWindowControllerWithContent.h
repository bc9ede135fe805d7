#pragma once

#include "ui/windows/AbstractWindowContent.h"
#include "ui/windows/AbstractWindowController.h"

#include <memory>
#include <utility>
#include <vector>

namespace ui {

/// A window made of panes. Derived windows add them in OnInit, and call these functions from their own.
template <class ViewType>
class AbstractWindowControllerWithContent : public AbstractWindowController<ViewType> {
protected:
    using Base = AbstractWindowController<ViewType>;

    template <class Pane, class... Args>
    Pane& AddContent(Args&&... args) {
        auto pane = std::make_unique<Pane>(std::forward<Args>(args)...);
        Pane& added = *pane;
        _contentControllers.push_back(std::move(pane));
        return added;
    }

    void OnSubscribe() override { ForAll(&IWindowContentController::OnSubscribe); }
    void OnUnsubscribe() override { ForAll(&IWindowContentController::OnUnsubscribe); }
    void OnShow(bool playAnimation, Callback onComplete) override {
        Base::OnShow(playAnimation, std::move(onComplete));
        ForAll(&IWindowContentController::ShowLogic);
    }
    void OnHide(bool playAnimation, Callback onComplete) override {
        Base::OnHide(playAnimation, std::move(onComplete));
        ForAll(&IWindowContentController::HideLogic);
    }
    void OnOrientationChanged(QuellScreenOrientation) override {
        ForAll(&IWindowContentController::OnOrientationChanged);
    }
    void OnUnload() override { ForAll(&IWindowContentController::OnUnload); }

private:
    void ForAll(void (IWindowContentController::*hook)()) {
        for (const auto& pane : _contentControllers) (*pane.*hook)();
    }

    std::vector<std::unique_ptr<IWindowContentController>> _contentControllers;
};

}  // namespace ui
