#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/data/Keys.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/input/Button.h"
#include "engine/run/Routine.h"
#include "engine/tween/Tween.h"
#include "ui/windows/WindowContract.h"

#include <optional>

namespace ui {

/// A card that slides down from the top with a message that needs no answer. For other colors, make a
/// template that begins with popups/toast.
class ToastController final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Shows the card for this many seconds, or until the player taps its cross.
    void ShowFor(float seconds, engine::TextKey titleKey, engine::TextKey textKey);
    void Hide(bool isAnimated = true);

    void OnCreate() override;
    /// The message ends with its window: it isn't shown again when the player comes back.
    void OnDisable() override;

private:
    void Slide(float fromAlpha, float toAlpha, Callback onComplete = {});

    engine::Ref<core::LocalizedSdfTextField> _title, _description;
    engine::Ref<engine::Button> _closeButton;
    engine::Ref<engine::CanvasGroup> _canvasGroup;
    std::optional<engine::Vec2> _startAnchoredPosition;  // the card's place when it doesn't move
    engine::Tween _sequence;
    engine::RoutineHandle _timer;
};

}  // namespace ui
