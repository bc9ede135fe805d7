#include "ui/kit/QuellToggleButton.h"

#include "core/localization/LocalizationController.h"
#include "ui/themes/ThemeManager.h"

namespace ui {

void QuellToggleButton::Fields(engine::Visitor& visit) {
    BadgeButton::Fields(visit);
    VISIT(_onTextKey, _offTextKey, _isOn);
}

engine::Tween QuellToggleButton::UpdateState(bool isOn, bool instant) {
    _isOn = isOn;
    engine::Tween roll;
    if (instant) {
        ShowBadge();
    } else {
        roll = RollBadge(isOn);
    }
    Repaint(instant ? 0 : Motion().DurationBack);
    return roll;
}

PressableButton::Look QuellToggleButton::LookOf(engine::ButtonState state) const {
    Look look = BadgeButton::LookOf(state);
    if (_isOn) {
        look[Text] = look[Outline] = look[Icon];
    } else {
        look[BadgeBackground] =
            Themes().GetColor(ColorsOf(state).DisabledColorKey, GetNode()).value_or(look[Icon]);
    }
    return look;
}

std::string QuellToggleButton::TextOfBadge(const core::LocalizationController& texts) const {
    return texts.GetValueByKey(_isOn ? _onTextKey : _offTextKey);
}

std::string QuellToggleButton::NextTextOfBadge(const core::LocalizationController& texts) const {
    return texts.GetValueByKey(_isOn ? _offTextKey : _onTextKey);
}

}  // namespace ui
