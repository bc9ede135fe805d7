#include "services/analytics/AnalyticsEvents.h"

#include "engine/data/ValueText.h"
#include "platform/analytics/QuellMoorAnalytics.h"

#include <algorithm>
#include <stdexcept>
#include <string>

namespace services {

using platform::EventParams;
using platform::EventValue;

namespace {

bool HasWord(std::string_view words, std::string_view wanted) {
    while (!words.empty()) {
        if (engine::TakeUntil(' ', words) == wanted) return true;
    }
    return false;
}

const EventValue* ValueOf(const EventParams& params, std::string_view name) {
    const auto found = std::ranges::find(params, name, &EventParams::value_type::first);
    return found == params.end() ? nullptr : &found->second;
}

}  // namespace

void AnalyticsEvents::Send(std::string_view event,
    std::initializer_list<EventValue> values,
    const EventParams& facts,
    const EventParams& more) const {
    const auto known = std::ranges::find(_events, event, &AnalyticsEvent::Name);
    if (known == _events.end()) throw std::logic_error("no event '" + std::string(event) + "' in the table");
    auto sent = platform::QuellMoorAnalytics::Create(std::string(event));
    auto value = values.begin();
    for (std::string_view names = known->Parameters; !names.empty();) {
        std::string_view name = engine::TakeUntil(' ', names);
        if (name == "*") {
            for (const auto& [own, its] : more) {
                if (!HasWord(known->Parameters, own) && ValueOf(more, own) == &its) sent.AddParam(own, its);
            }
            continue;
        }
        const bool isNeeded = !name.ends_with('?');
        if (!isNeeded) name.remove_suffix(1);
        if (const EventValue* fact = ValueOf(facts, name)) {
            sent.AddParam(name, *fact);
        } else if (value != values.end()) {
            sent.AddParam(name, *value++);
        } else if (isNeeded) {
            throw std::logic_error(std::string(event) + " lacks '" + std::string(name) + "'");
        }
    }
    if (value != values.end()) throw std::logic_error(std::string(event) + " has fewer parameters");
    if (!_version.empty()) sent.AddParam("module_ver", _version);
    sent.Send();
}

}  // namespace services
