#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Image.h"
#include "engine/tween/Tween.h"
#include "events/preparation/field/FieldLook.h"
#include "events/preparation/field/FieldState.h"
#include "ui/kit/ProgressBars.h"

#include <vector>

namespace events::preparation {

/// A step in the strip. Finished and later steps show an icon of what they bring. The present one is a gift
/// in a ring that fills.
class StepSlot final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Shows this step. The slot may have shown another step before.
    void Show(const StepData& data, int step, int steps, const FieldLook& look);
    /// Shows new data of the same step.
    void Change(const StepData& data);

    void SetRing(float progress);
    void SetGift(float scale);
    engine::Node& Gift() const { return *_gift; }
    /// Draws the check mark, one line after the other.
    void DrawCheck();

private:
    void ShowCount();
    void Wear(StepState state, float seconds);

    // Icons of what the step brings: one is shown if the step is finished, the other one if it comes later.
    std::vector<engine::Ref<engine::Image>> _icons;
    engine::Ref<engine::Image> _giftBox, _giftLid;
    engine::Ref<engine::CanvasGroup> _done, _coming, _current, _check;
    engine::Ref<engine::Node> _gift, _before, _after;  // `_before` and `_after` are lines to the next slots
    engine::Ref<engine::Rect> _shortStroke, _longStroke;
    float _shortLength = 0, _longLength = 0;  // of both lines when the check mark is whole
    engine::Ref<core::LocalizedSdfTextField> _text;
    engine::Ref<ui::RoundedProgressBar> _ring;
    std::vector<engine::Ref<engine::Node>> _ringEnds;

    StepData _data;
    engine::Tween _change, _drawing;
};

}  // namespace events::preparation
