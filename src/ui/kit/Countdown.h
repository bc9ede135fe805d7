#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "core/runtime/Deadline.h"
#include "engine/data/Keys.h"

#include <string>

namespace core {
class FeatureScope;
class LocalizationController;
}  // namespace core

namespace ui {

/// Makes the label beside it show how much time a deadline has left, by its two largest units: "2d 05h",
/// "18h 40m", "7m 30s", at the end "0m 00s". From kit/countdown, or beside any label:
///   <Countdown/>            _countdown->Follow(_end);
/// With the key of a sentence, as its `textKey`, it stands there in place of {0}.
class Countdown final : public engine::Component {
public:
    using Needs = engine::With<core::LocalizedSdfTextField>;
    void Fields(engine::Visitor& visit);

    /// It may be started anew later, and end before the label does.
    void Follow(const core::Deadline& deadline);

    void OnCreate() override;
    void OnEnable() override;

private:
    void Refresh();

    engine::TextKey _textKey;
    engine::Ref<const core::Deadline> _deadline;
    std::string _shown;
    engine::RoutineHandle _ticks;
};

/// The same as a text, in reading order, with the units of a feature's own package if there is a scope.
/// Nothing for a negative time.
std::string CountdownText(engine::Duration left,
    const core::LocalizationController& texts,
    const core::FeatureScope* scope = nullptr);

}  // namespace ui
