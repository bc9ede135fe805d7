#include "events/core/packages/EventColors.h"

namespace events {

void EventColors::Pair::Fields(engine::Visitor& visit) {
    VISIT(Key, Day, Evening, Others);
}

void EventColors::Fields(engine::Visitor& visit) {
    VISIT(Colors, DefaultTheme);
}

void EventColors::AddTo(core::FeatureContent& content) const {
    content.Themes = {"day", "evening"};
    if (DefaultTheme) content.DefaultTheme = engine::NameOf(*DefaultTheme);
    for (const auto& [key, day, evening, others] : Colors) {
        auto& colors = content.Colors[key];
        colors["day"] = day;
        colors["evening"] = evening;
        for (const auto& [theme, color] : others) colors[theme] = color;
    }
}

}  // namespace events
