#include "events/core/ui/LookByTheme.h"

#include "ui/themes/ThemeManager.h"

namespace events {

void LookByTheme::Fields(engine::Visitor& visit) {
    VISIT(_day, _evening, _others, _onlyByDay, _onlyEvening);
}

bool LookByTheme::OnApply() {
    const std::string theme = ui::Themes().ThemeName();
    const auto* event = core::FeatureScope::Of(GetNode());
    const bool isEvening = (event ? event->ThemeFor(theme) : theme) == "evening";
    auto* image = Get<engine::Image>();
    const bool hasMore = _evening || !_others.empty();
    if (image && hasMore && !_day) _day = image->Sprite;
    const auto own = _others.find(theme);
    const auto& usual = isEvening && _evening ? _evening : _day;
    const auto& picture = own == _others.end() ? usual : own->second;
    if (image && picture) image->SetSprite(picture);
    for (const auto& node : _onlyByDay) node->SetActive(!isEvening);
    for (const auto& node : _onlyEvening) node->SetActive(isEvening);
    return true;
}

}  // namespace events
