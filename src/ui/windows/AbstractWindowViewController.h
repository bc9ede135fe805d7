#pragma once

#include "engine/input/TouchReceiver.h"
#include "ui/windows/WindowBase.h"

namespace ui {

/// A window that is view and controller at once: the component on its template's root.
class AbstractWindowViewController : public engine::Component, public WindowBase {
public:
    static void Fields(AbstractWindowViewController& self, engine::Visitor& visit);

    const WindowTraits& Traits() const override { return _traits; }
    engine::Node* GetView() const override { return GetLife()->Lasts() ? &GetNode() : nullptr; }

    void Init(IWindowsManager& manager, core::LocalizationController* localization);

protected:
    virtual void ShowLogic(const Callback& onComplete);
    virtual void HideLogic(const Callback& onComplete);

    IShowAnimation* _showAnimation = nullptr;  // on this same node, unless a window sets others in OnInit
    IHideAnimation* _hideAnimation = nullptr;

private:
    const engine::Tracked& Self() const override { return *this; }
    void SetTouchable(bool isTouchable) override;
    void Appear(bool playAnimation, Callback onComplete) override;
    void Disappear(bool playAnimation, Callback onComplete) override;
    void DestroyView() override;
    void FollowOrientation() override;

    WindowTraits _traits;
    engine::Ref<engine::TouchReceiver> _receiver;
};

}  // namespace ui
