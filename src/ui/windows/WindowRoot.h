#pragma once

#include "engine/draw/CanvasGroup.h"
#include "engine/input/TouchReceiver.h"
#include "ui/windows/WindowContract.h"

namespace ui {

/// How a window's root comes into sight, goes and takes touches, whichever kind of window it belongs to.
/// With a CanvasGroup beside it a hidden root stays active and is only transparent.
class WindowRoot : public engine::Component {
public:
    void Fields(engine::Visitor& visit) { _traits.Fields(visit); }

protected:
    /// Once, before anything else.
    void PrepareRoot();
    /// `onVisible` runs as soon as it can be seen, `onComplete` when it stands.
    void ShowRoot(bool playAnimation, Callback onVisible, Callback onComplete);
    void HideRoot(bool playAnimation, Callback onComplete);
    void SetRootTouchable(bool isTouchable);
    void TurnRoot(QuellScreenOrientation orientation);

    virtual void ShowLogic(const Callback& onComplete);
    virtual void HideLogic(const Callback& onComplete);

    WindowTraits _traits;
    IShowAnimation* _showAnimation = nullptr;  // on this same node, unless a window sets others in OnInit
    IHideAnimation* _hideAnimation = nullptr;

private:
    engine::Ref<engine::CanvasGroup> _canvasGroup;
    engine::Ref<engine::TouchReceiver> _receiver;
    bool _isVisible = false;
};

}  // namespace ui
