#pragma once

#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Graphic.h"
#include "engine/layout/Rect.h"
#include "engine/tween/Tween.h"
#include "ui/windows/WindowContract.h"

namespace screens {

/// Moves a popup up from the lower edge of the screen while the screen behind it becomes darker, and back
/// down.
class BottomPopupAnimation final : public engine::Component,
                                   public ui::IShowAnimation,
                                   public ui::IHideAnimation {
public:
    void Fields(engine::Visitor& visit);

    void PlayShow(ui::Callback showLogic, ui::Callback onComplete) override;
    void PlayHide(ui::Callback hideLogic, ui::Callback onComplete) override;

private:
    float HalfHidden() const { return -_panel->Height() / 2; }

    engine::Ref<engine::Graphic> _back;         // makes the screen behind it darker
    engine::Ref<engine::CanvasGroup> _content;  // moves, with the panel in it
    engine::Ref<engine::Rect> _panel;
    engine::Tween _animation;
};

}  // namespace screens
