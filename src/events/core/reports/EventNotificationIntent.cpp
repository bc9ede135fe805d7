#include "events/core/reports/EventNotificationIntent.h"

#include "engine/data/ValueText.h"

#include <algorithm>
#include <cctype>

namespace events {

namespace {

constexpr std::string_view Mark = "events_core";

}  // namespace

std::optional<EventNotificationIntent> EventNotificationIntent::Parse(std::string text) {
    std::ranges::transform(
        text, text.begin(), [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
    std::string_view rest = text;
    EventNotificationIntent intent;
    const bool isOurs = engine::TakeUntil(':', rest) == Mark;
    if (!isOurs || !engine::ParseWhole(engine::TakeUntil(':', rest), intent.EventTypeId)) return std::nullopt;
    intent.Data = rest;
    std::uint32_t event = 0;
    if (engine::ParseWhole(rest, event)) intent.EventId = event;
    return intent;
}

std::string EventNotificationIntent::GetIntentString(std::uint32_t eventType, std::string_view data) {
    return std::string(Mark).append(":").append(std::to_string(eventType)).append(":").append(data);
}

}  // namespace events
