#pragma once

#include "engine/draw/CanvasGroup.h"
#include "engine/input/TouchReceiver.h"
#include "ui/windows/WindowContract.h"

namespace ui {

/// What is drawn of a window whose controller is an object of its own.
class AbstractWindowView : public engine::Component {
public:
    static void Fields(AbstractWindowView& self, engine::Visitor& visit);

    const WindowTraits& Traits() const { return _traits; }
    QuellScreenOrientation Orientation() const { return _orientation; }

    /// Once, right after it was made.
    virtual void Init();
    virtual void Show(bool playAnimation, Callback onComplete);
    virtual void Hide(bool playAnimation, Callback onComplete);
    void Subscribe();  // takes touches
    void Unsubscribe();
    virtual void OnOrientationChanged(QuellScreenOrientation orientation);
    void Unload();

    /// Runs when the view's object is destroyed, by whomever.
    void SetFinalizeCallback(Callback callback) { _finalizeCallback = std::move(callback); }
    void OnDestroy() override;

protected:
    virtual void OnUnsubscribe() {}
    virtual void OnUnload() {}
    virtual void ShowLogic(const Callback& onComplete);
    virtual void HideLogic(const Callback& onComplete);

private:
    WindowTraits _traits;
    QuellScreenOrientation _orientation = QuellScreenOrientation::Everything;

    engine::Ref<engine::CanvasGroup> _canvasGroup;
    engine::Ref<engine::TouchReceiver> _receiver;
    IShowAnimation* _showAnimation = nullptr;  // on this same node
    IHideAnimation* _hideAnimation = nullptr;
    bool _isShown = false;
    Callback _finalizeCallback;
};

}  // namespace ui
