#pragma once

#include "ui/windows/AbstractWindowView.h"
#include "ui/windows/WindowBase.h"

namespace ui {

/// A window whose controller is a plain object and whose view comes from a template, perhaps one for each
/// orientation. Derive from `AbstractWindowController<MyView>`.
class CodeWindow : public WindowBase, public engine::Tracked {
public:
    const WindowTraits& Traits() const override;
    engine::Node* GetView() const override;

    void Init(IWindowsManager& manager, AbstractWindowView& view, core::LocalizationController* localization);

protected:
    virtual void OnShow(bool playAnimation, Callback onComplete);
    virtual void OnHide(bool playAnimation, Callback onComplete);
    /// Another view takes over, made for the present orientation.
    virtual void OnViewChange(AbstractWindowView&, AbstractWindowView&) {}
    /// The view's object was destroyed.
    virtual void OnFinalize() {}

    engine::Ref<AbstractWindowView> _anyView;

private:
    const engine::Tracked& Self() const override { return *this; }
    void SetTouchable(bool isTouchable) override;
    void Appear(bool playAnimation, Callback onComplete) override;
    void Disappear(bool playAnimation, Callback onComplete) override;
    void DestroyView() override;
    void FollowOrientation() override;
};

template <class ViewType>
class AbstractWindowController : public CodeWindow {
public:
    using View = ViewType;

protected:
    /// Throws once the view is destroyed; ask `HasView` where that may be.
    ViewType& GetWindowView() const { return static_cast<ViewType&>(*_anyView); }
    bool HasView() const { return static_cast<bool>(_anyView); }
};

}  // namespace ui
