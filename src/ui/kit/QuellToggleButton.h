#pragma once

#include "engine/data/Keys.h"
#include "ui/kit/BadgeButton.h"

namespace ui {

/// A button that is on or off, as its outline and badge show. A tap doesn't change it; the owner does. Its
/// template is kit/toggle.
class QuellToggleButton final : public BadgeButton {
public:
    void Fields(engine::Visitor& visit);

    bool IsOn() const { return _isOn; }
    /// Returns the movement of the badge, whose end is that of the whole change. None if it is instant.
    engine::Tween UpdateState(bool isOn, bool instant = false);

protected:
    Look LookOf(engine::ButtonState state) const override;
    std::string TextOfBadge(const core::LocalizationController& texts) const override;
    std::string NextTextOfBadge(const core::LocalizationController& texts) const override;

private:
    engine::TextKey _onTextKey, _offTextKey;
    bool _isOn = false;
};

}  // namespace ui
