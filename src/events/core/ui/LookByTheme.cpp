#include "events/core/ui/LookByTheme.h"

#include "ui/themes/ThemeManager.h"

namespace events {

void LookByTheme::Fields(engine::Visitor& visit) {
    VISIT(_day, _evening, _onlyByDay, _onlyEvening);
}

bool LookByTheme::OnApply() {
    const bool isEvening = ui::Themes().ThemeName() == "evening";
    auto* image = Get<engine::Image>();
    if (image && _evening && !_day) _day = image->Sprite;
    const auto& picture = isEvening && _evening ? _evening : _day;
    if (image && picture) image->SetSprite(picture);
    for (const auto& node : _onlyByDay) node->SetActive(!isEvening);
    for (const auto& node : _onlyEvening) node->SetActive(isEvening);
    return true;
}

}  // namespace events
