#pragma once

#include "engine/draw/CanvasGroup.h"
#include "engine/input/TouchReceiver.h"
#include "ui/windows/AbstractWindowContent.h"
#include "ui/windows/WindowContract.h"

#include <vector>

namespace ui {

/// The visible part of a window, on its template's root. It appears, vanishes, turns and takes touches. The
/// panes below it are called at each step. If there is a CanvasGroup beside it, a hidden view stays active
/// and is only transparent.
class AbstractWindowView : public engine::Component {
public:
    void Fields(engine::Visitor& visit) { _traits.Fields(visit); }

protected:
    /// Called once, before all other functions of the view.
    virtual void Init();
    virtual void OnRotate(QuellScreenOrientation orientation);
    virtual void ShowLogic(const Callback& onComplete);
    virtual void HideLogic(const Callback& onComplete);

    WindowTraits _traits;
    // How the view appears and vanishes: by components on this node, unless the window sets others in OnInit.
    IShowAnimation* _showAnimation = nullptr;
    IHideAnimation* _hideAnimation = nullptr;

private:
    friend class WindowBase;  // the controller, which calls the functions below

    /// `onVisible` is called as soon as the window is visible, `onComplete` when the animation is over.
    void Appear(bool playAnimation, Callback onVisible, Callback onComplete);
    void Disappear(bool playAnimation, Callback onComplete);
    void SetTouchable(bool isTouchable);
    void TellPanes(void (IWindowContentController::*hook)()) const;

    engine::Ref<engine::CanvasGroup> _canvasGroup;
    engine::Ref<engine::TouchReceiver> _receiver;
    std::vector<engine::Ref<IWindowContentController>> _panes;
    bool _isReady = false;  // true after `Init`
    bool _isVisible = false;
};

}  // namespace ui
