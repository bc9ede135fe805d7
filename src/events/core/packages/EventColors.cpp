#include "events/core/packages/EventColors.h"

namespace events {

void EventColors::Pair::Fields(engine::Visitor& visit) {
    VISIT(Key, Day, Evening);
}

void EventColors::Fields(engine::Visitor& visit) {
    VISIT(Colors, DefaultTheme);
}

void EventColors::AddTo(core::FeatureContent& content) const {
    for (const auto& [key, day, evening] : Colors) {
        auto& colors = content.Colors[key];
        colors["day"] = day;
        colors["evening"] = evening;
        if (DefaultTheme)
            colors[core::FeatureContent::OtherThemes] = *DefaultTheme == EventTheme::Day ? day : evening;
    }
}

}  // namespace events
