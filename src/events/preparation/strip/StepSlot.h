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

/// A step in the strip: what it has brought or will bring; the present one is a gift in a ring that fills.
class StepSlot final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// It served other steps before.
    void Show(const StepData& data, int step, int steps, const FieldLook& look);
    /// The same step goes on.
    void Change(const StepData& data);

    void SetRing(float progress);
    void SetGift(float scale);
    engine::Node& Gift() const { return *_gift; }
    /// Its gift has gone: its picture takes the place, and a check is drawn, one stroke after the other.
    void Complete();

private:
    void ShowCount();
    void Wear(StepState state, float seconds);

    std::vector<engine::Ref<engine::Image>> _icons;  // of what it brings: done, and to come
    engine::Ref<engine::Image> _giftBox, _giftLid;
    engine::Ref<engine::CanvasGroup> _done, _coming, _current, _check;
    engine::Ref<engine::Node> _gift, _before, _after;  // the last two: the line to its neighbours
    engine::Ref<engine::Rect> _shortStroke, _longStroke;
    engine::Ref<core::LocalizedSdfTextField> _text;
    engine::Ref<ui::RoundedProgressBar> _ring;
    std::vector<engine::Ref<engine::Node>> _ringEnds;

    StepData _data;
    engine::Tween _change, _drawing;
};

}  // namespace events::preparation
