#include "services/analytics/LogEvents.h"

#include "platform/analytics/QuellMoorAnalytics.h"

#include <algorithm>
#include <stdexcept>
#include <string>

namespace services {

void LogEvents::Send(std::string_view event, std::initializer_list<platform::EventValue> values) const {
    const auto known = std::ranges::find(_events, event, &LogEvent::Name);
    if (known == _events.end()) throw std::logic_error("no event '" + std::string(event) + "' in the table");
    auto sent = platform::QuellMoorAnalytics::Create(std::string(event));
    std::string_view names = known->Parameters;
    for (const platform::EventValue& value : values) {
        if (names.empty()) throw std::logic_error(std::string(event) + " has fewer parameters");
        const std::string_view name = names.substr(0, names.find(' '));
        sent.AddParam(name.ends_with('?') ? name.substr(0, name.size() - 1) : name, value);
        names.remove_prefix(std::min(name.size() + 1, names.size()));
    }
    if (!names.empty() && !names.substr(0, names.find(' ')).ends_with('?'))
        throw std::logic_error(std::string(event) + " lacks '" + std::string(names) + "'");
    if (!_version.empty()) sent.AddParam("module_ver", _version);
    sent.Send();
}

}  // namespace services
