#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "core/runtime/FeatureScope.h"
#include "engine/data/Keys.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/input/Button.h"
#include "engine/run/Routine.h"
#include "engine/tween/Tween.h"
#include "ui/windows/WindowContract.h"

#include <memory>
#include <optional>
#include <string>

namespace ui {

/// A message of a feature, with ready texts: a name, a number.
struct ToastControllerSettings {
    std::string TitleText, DescriptionText;
    /// Called by a tap on the cross. The card stays until this function hides it. Empty: the tap hides it.
    Callback OnClickEvent = {};
    /// The feature's own colors, with the keys that are in popups/toast, such as "toast_background". None:
    /// the card looks like its window.
    std::shared_ptr<const core::FeatureContent> Feature = {};
};

/// A card that slides down from the top with a message that needs no answer.
class ToastController final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Shows the card for this many seconds, or until the player taps its cross. `onClickEvent` is that of
    /// the settings above.
    void ShowFor(
        float seconds, engine::TextKey titleKey, engine::TextKey textKey, Callback onClickEvent = {});
    /// Shows the card until it is hidden. `onComplete` is called when the card is in its place, but not if it
    /// is hidden or shown again before.
    void PlayShow(ToastControllerSettings settings, Callback onComplete = {}, bool needAnimation = true);
    /// Hides the card. `onComplete` is called when it is gone, but not if it is shown or hidden again before.
    void PlayHide(Callback onComplete = {}, bool needAnimation = true);

    void OnCreate() override;
    /// The message ends with its window: it isn't shown again when the player comes back.
    void OnDisable() override;

private:
    void UseColors(std::shared_ptr<const core::FeatureContent> feature);
    void Slide(float fromAlpha, float toAlpha, Callback onComplete = {});

    engine::Ref<core::LocalizedSdfTextField> _title, _description;
    engine::Ref<engine::Button> _closeButton;
    engine::Ref<engine::CanvasGroup> _canvasGroup;
    std::optional<engine::Vec2> _startAnchoredPosition;  // the card's place when it doesn't move
    Callback _onClose;  // what a tap on the cross does instead of hiding the card
    engine::Tween _sequence;
    engine::RoutineHandle _timer;
};

}  // namespace ui
