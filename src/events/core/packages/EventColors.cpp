#include "events/core/packages/EventColors.h"

namespace events {

void EventColors::Pair::Fields(engine::Visitor& visit) {
    VISIT(Key, Day, Evening);
}

void EventColors::Fields(engine::Visitor& visit) {
    VISIT(Colors);
}

void EventColors::AddTo(core::FeatureContent& content) const {
    for (const auto& [key, day, evening] : Colors) {
        content.Colors[key] = {{"day", day}, {"evening", evening}};
    }
}

}  // namespace events
