#include "events/core/packages/EventColors.h"

namespace events {

void EventColors::Pair::Fields(Pair& self, engine::Visitor& visit) {
    visit("key", self.Key);
    visit("day", self.Day);
    visit("evening", self.Evening);
}

void EventColors::Fields(EventColors& self, engine::Visitor& visit) {
    visit("colors", self.Colors);
}

void EventColors::AddTo(core::FeatureContent& content) const {
    for (const auto& [key, day, evening] : Colors) {
        content.Colors[key] = {{"day", day}, {"evening", evening}};
    }
}

}  // namespace events
