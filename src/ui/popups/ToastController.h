#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/data/Keys.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/input/Button.h"
#include "engine/run/Routine.h"
#include "engine/tween/Tween.h"
#include "ui/windows/WindowContract.h"

#include <optional>
#include <string>

namespace ui {

/// A card that slides down from the top: something is missing, and the player needn't answer. What is named
/// as `below` makes room for it meanwhile. Other colors are another template that starts from popups/toast.
class ToastController final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// For so many seconds, or until the player taps its cross.
    void ShowFor(float seconds, engine::TextKey titleKey, engine::TextKey textKey);
    void Hide(bool isAnimated = true);

    void OnCreate() override;
    void OnLate(float) override { MakeRoom(); }
    /// Who comes back to its window after a while has read it.
    void OnDisable() override;

private:
    void MakeRoom();
    void Slide(float fromAlpha, float toAlpha, Callback onComplete = {});

    engine::Ref<core::LocalizedSdfTextField> _title, _description;
    engine::Ref<engine::Button> _closeButton;
    engine::Ref<engine::CanvasGroup> _canvasGroup;
    engine::Ref<engine::Rect> _below;
    std::optional<engine::Vec2> _startAnchoredPosition;  // where it rests
    engine::Tween _sequence;
    engine::RoutineHandle _timer;
};

}  // namespace ui
