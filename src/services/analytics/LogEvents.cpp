#include "services/analytics/LogEvents.h"

#include "platform/analytics/QuellMoorAnalytics.h"

#include <algorithm>
#include <ranges>
#include <stdexcept>
#include <string>

namespace services {

using platform::EventParams;
using platform::EventValue;

void LogEvents::Send(std::string_view event,
    std::initializer_list<EventValue> values,
    const EventParams& facts,
    const EventParams& more) const {
    const auto known = std::ranges::find(_events, event, &LogEvent::Name);
    if (known == _events.end()) throw std::logic_error("no event '" + std::string(event) + "' in the table");
    std::vector<std::string_view> names;
    for (const auto name : std::views::split(known->Parameters, ' ')) names.emplace_back(name);

    auto sent = platform::QuellMoorAnalytics::Create(std::string(event));
    auto value = values.begin();
    for (std::string_view name : names) {
        if (name == "*") {
            for (auto own = more.begin(); own != more.end(); ++own) {
                const bool isThere =
                    std::ranges::find(names, own->first) != names.end() ||
                    std::ranges::find(more, own->first, &EventParams::value_type::first) != own;
                if (!isThere) sent.AddParam(own->first, own->second);
            }
            continue;
        }
        const bool isNeeded = !name.ends_with('?');
        if (!isNeeded) name.remove_suffix(1);
        const auto fact = std::ranges::find(facts, name, &EventParams::value_type::first);
        if (fact != facts.end()) {
            sent.AddParam(name, fact->second);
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
