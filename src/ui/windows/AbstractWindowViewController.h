#pragma once

#include "ui/windows/WindowBase.h"
#include "ui/windows/WindowRoot.h"

namespace ui {

/// A window that is view and controller at once: the component on its template's root.
class AbstractWindowViewController : public WindowRoot, public WindowBase {
public:
    const WindowTraits& Traits() const override { return _traits; }
    engine::Node* GetView() const override { return GetLife()->Lasts() ? &GetNode() : nullptr; }

    void Init(IWindowsManager& manager, core::LocalizationController* localization);

protected:
    void SetTouchable(bool isTouchable) override { SetRootTouchable(isTouchable); }
    void DestroyView() override;
    void FollowOrientation() override;

private:
    const engine::Tracked& Self() const override { return *this; }
    void Appear(bool playAnimation, Callback onComplete) override;
    void Disappear(bool playAnimation, Callback onComplete) override;
};

}  // namespace ui
