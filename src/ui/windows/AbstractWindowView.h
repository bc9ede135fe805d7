#pragma once

#include "engine/draw/CanvasGroup.h"
#include "engine/input/TouchReceiver.h"
#include "ui/windows/AbstractWindowContent.h"
#include "ui/windows/WindowContract.h"

#include <vector>

namespace ui {

/// What is drawn of a window, on its template's root: how it comes into sight, goes, turns and takes touches.
/// The panes below it hear of each step. With a CanvasGroup beside it a hidden one stays active and is only
/// transparent.
class AbstractWindowView : public engine::Component {
public:
    void Fields(engine::Visitor& visit) { _traits.Fields(visit); }

protected:
    /// Once, before anything else.
    virtual void Init();
    virtual void OnRotate(QuellScreenOrientation orientation);
    virtual void ShowLogic(const Callback& onComplete);
    virtual void HideLogic(const Callback& onComplete);

    WindowTraits _traits;
    IShowAnimation* _showAnimation = nullptr;  // on this same node, unless a window sets others in OnInit
    IHideAnimation* _hideAnimation = nullptr;

private:
    friend class WindowBase;  // which drives it

    /// `onVisible` runs as soon as it can be seen, `onComplete` when it stands.
    void Appear(bool playAnimation, Callback onVisible, Callback onComplete);
    void Disappear(bool playAnimation, Callback onComplete);
    void SetTouchable(bool isTouchable);
    void TellPanes(void (IWindowContentController::*hook)()) const;

    engine::Ref<engine::CanvasGroup> _canvasGroup;
    engine::Ref<engine::TouchReceiver> _receiver;
    std::vector<engine::Ref<IWindowContentController>> _panes;
    bool _isReady = false;  // after Init
    bool _isVisible = false;
};

}  // namespace ui
