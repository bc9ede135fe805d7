#pragma once

#include "engine/data/Keys.h"
#include "ui/kit/BadgeButton.h"

namespace ui {

/// Something that is on or off: an outline and the badge say which. A click changes nothing by itself, its
/// owner decides. From kit/toggle.
class QuellToggleButton final : public BadgeButton {
public:
    void Fields(engine::Visitor& visit);

    bool IsOn() const { return _isOn; }
    void UpdateState(bool isOn, bool instant = false);

protected:
    Look LookOf(engine::ButtonState state) const override;
    std::string TextOfBadge(const core::LocalizationController& texts) const override;
    std::string NextTextOfBadge(const core::LocalizationController& texts) const override;

private:
    engine::TextKey _onTextKey, _offTextKey;
    bool _isOn = false;
};

}  // namespace ui
