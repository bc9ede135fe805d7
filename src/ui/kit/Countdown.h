#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "core/runtime/Deadline.h"
#include "engine/data/Keys.h"
#include "ui/kit/TimerFormatter.h"

#include <string>

namespace core {
class FeatureScope;
class LocalizationController;
}  // namespace core

namespace ui {

/// Shows on the label beside it how much time is left, in the two largest units: "2d 05h", "18h 40m", "7m
/// 30s", at the end "0m 00s". Use the template kit/countdown, or put it beside any label:
///   <Countdown/>            _countdown->Follow(_end);
/// With the key of a sentence as `textKey`, the time replaces {0} in that sentence.
class Countdown final : public engine::Component {
public:
    using Needs = engine::With<core::LocalizedSdfTextField>;
    void Fields(engine::Visitor& visit);

    /// Shows the time that is left until this deadline. The deadline may be moved later, and may be destroyed
    /// before the label.
    void Follow(const core::Deadline& deadline, ITimerFormatter formatter = {});

    void OnCreate() override;
    void OnEnable() override;

private:
    void Refresh();

    engine::TextKey _textKey;
    engine::Ref<const core::Deadline> _deadline;
    ITimerFormatter _formatter;  // none: the two largest units
    std::string _shown;
    engine::RoutineHandle _ticks;
};

/// The text of a countdown, with its letters in reading order. Below a FeatureScope the feature's own units
/// are used. Empty for a negative time.
std::string CountdownText(engine::Duration left,
    const core::LocalizationController& texts,
    const core::FeatureScope* scope = nullptr);

}  // namespace ui
