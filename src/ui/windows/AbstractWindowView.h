#pragma once

#include "ui/windows/WindowRoot.h"

#include <utility>

namespace ui {

/// What is drawn of a window whose controller is an object of its own.
class AbstractWindowView : public WindowRoot {
public:
    void Fields(engine::Visitor& visit);

    const WindowTraits& Traits() const { return _traits; }
    QuellScreenOrientation Orientation() const { return _orientation; }

    /// Once, right after it was made.
    virtual void Init() { PrepareRoot(); }
    void Show(bool playAnimation, Callback onComplete) { ShowRoot(playAnimation, {}, std::move(onComplete)); }
    void Hide(bool playAnimation, Callback onComplete) { HideRoot(playAnimation, std::move(onComplete)); }
    void Subscribe() { SetRootTouchable(true); }  // takes touches
    void Unsubscribe();
    virtual void OnOrientationChanged(QuellScreenOrientation orientation) { TurnRoot(orientation); }
    void Unload();

    /// Runs when the view's object is destroyed, by whomever.
    void SetFinalizeCallback(Callback callback) { _finalizeCallback = std::move(callback); }
    void OnDestroy() override;

protected:
    virtual void OnUnsubscribe() {}
    virtual void OnUnload() {}

private:
    QuellScreenOrientation _orientation = QuellScreenOrientation::Everything;
    Callback _finalizeCallback;
};

}  // namespace ui
