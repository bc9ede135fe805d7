#include "events/core/ui/EventLooks.h"

#include <algorithm>
#include <utility>

namespace events {

void ShowPicture(engine::Image& image, std::shared_ptr<const engine::Sprite> picture) {
    image.SetEnabled(picture != nullptr);
    image.SetSprite(std::move(picture));
}

void EventPromo::Fields(EventPromo& self, engine::Visitor& visit) {
    visit("kind", self.Kind);
    visit("content", self.Content);
    visit("gradientPoints", self.GradientPoints);
    visit("gradientAngle", self.GradientAngle);
    visit("background", self.Background);
}

void EventCard::Fields(EventCard& self, engine::Visitor& visit) {
    visit("picture", self.Picture);
    visit("background", self.Background);
}

void EventAward::Fields(EventAward& self, engine::Visitor& visit) {
    visit("value", self.Value);
    visit("id", self.Id);
    visit("name", self.Name);
    visit("picture", self.Picture);
}

void EventAwards::Fields(EventAwards& self, engine::Visitor& visit) {
    visit("awards", self.Awards);
}

const EventAward* EventAwards::Find(std::uint32_t value) const {
    const auto found = std::ranges::find(Awards, value, &EventAward::Value);
    return found == Awards.end() ? nullptr : &*found;
}

}  // namespace events
