#include "ui/kit/CommonEventsThemedStatesButton.h"

#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"
#include "ui/themes/ThemeManager.h"

#include <algorithm>

namespace ui {

void ThemedColorData::Fields(engine::Visitor& visit) {
    VISIT(Graphic, ColorKey, UseAlpha);
}

void ThemedButtonStateData::Fields(engine::Visitor& visit) {
    VISIT(State, Alpha, StateElements);
}

void CommonEventsThemedStatesButton::Fields(engine::Visitor& visit) {
    Button::Fields(visit);
    VISIT(_changeStateWithAnimation, _animationDuration, _normalStateData, _statesData);
}

void CommonEventsThemedStatesButton::OnCreate() {
    Themes().OnColorsChanged.Add(*this, [this] { Paint(true); });
}

void CommonEventsThemedStatesButton::OnDisable() {
    Button::OnDisable();
    engine::Kill(_fade, engine::Finish::Complete);
}

void CommonEventsThemedStatesButton::OnState(engine::ButtonState state, bool isInstant) {
    _state = state;
    Paint(isInstant || !_changeStateWithAnimation);
}

const ThemedButtonStateData& CommonEventsThemedStatesButton::Data() const {
    if (_state == engine::ButtonState::Normal) return _normalStateData;
    const auto found = std::ranges::find(_statesData, _state, &ThemedButtonStateData::State);
    return found == _statesData.end() ? _normalStateData : *found;
}

void CommonEventsThemedStatesButton::Paint(bool isInstant) {
    engine::Kill(_fade, engine::Finish::Complete);
    const ThemedButtonStateData& data = Data();
    engine::Sequence fade(*this);
    for (const ThemedColorData& element : data.StateElements) {
        auto color = Themes().GetColor(element.ColorKey, GetNode());
        if (!element.Graphic || !color) continue;
        if (!element.UseAlpha) color->A = data.Alpha;
        if (isInstant) {
            element.Graphic->SetColor(*color);
        } else {
            fade.Join(
                engine::Recolor(*element.Graphic, *color, _animationDuration).Ease(engine::Ease::Linear));
        }
    }
    if (!isInstant) _fade = fade.Unscaled();
}

}  // namespace ui
