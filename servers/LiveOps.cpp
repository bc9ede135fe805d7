#include "core/serializer/Records.h"
#include "engine/data/ValueText.h"
#include "engine/data/XmlReader.h"
#include "events/core/life/GradualLaunch.h"
#include "events/core/packages/PackageRecords.h"
#include "servers/AllServers.h"
#include "servers/EventRounds.h"

#include <algorithm>
#include <fstream>
#include <iterator>
#include <memory>
#include <mutex>
#include <optional>
#include <set>
#include <sstream>
#include <utility>

namespace servers {

namespace {

using events::EventConditionType;
using events::MasterConfig;
using events::MasterConfigEvent;

constexpr auto bytes = "application/octet-stream";
constexpr const char* networks[] = {"/liveops/network1/", "/liveops/network2/"};
constexpr std::int64_t day = 24 * 3600;

std::optional<std::string> ReadFile(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) return std::nullopt;
    return std::string(std::istreambuf_iterator<char>(file), {});
}

/// An attribute that is a whole number; 0 without it.
std::uint32_t NumberOf(const engine::XmlElement& row, std::string_view name) {
    const std::string* text = row.Attribute(name);
    std::int64_t number = 0;
    return text && engine::ParseWhole(*text, number) && number > 0 && number <= UINT32_MAX
               ? static_cast<std::uint32_t>(number)
               : 0;
}

/// Conditions by which an offer opens, and how the calendar writes them.
constexpr struct {
    const char* Name;
    EventConditionType Type;
} conditions[] = {{"levelsWon", EventConditionType::Levels},
    {"sessions", EventConditionType::Sessions},
    {"tutorial", EventConditionType::Tutorial},
    {"daysSinceStart", EventConditionType::Days}};

/// Offers what content/events/calendar.xml says, with the packages that `./fletch content make` has made.
/// Both are read anew for each answer, so a running game gets what has changed.
class LiveOps {
public:
    explicit LiveOps(std::filesystem::path project) : _project(std::move(project)) {}

    void Offer(const httplib::Request& request, httplib::Response& response) {
        const std::lock_guard lock(_lock);
        const auto text = ReadFile(_project / "content/events/calendar.xml");
        const auto calendar = engine::ParseXml(text.value_or(""), "calendar.xml");
        MasterConfig offers{.Success = calendar.Ok()};
        if (!calendar) offers.Errors.push_back(calendar.Fault());
        _rounds.Weeks = std::max(calendar ? NumberOf(*calendar, "weeks") : 0, 1u);
        std::uint32_t row = 0;
        for (const auto& offer : calendar ? calendar->Children : std::vector<engine::XmlElement>()) {
            ++row;
            if (auto event = OfferOf(offer, row, request)) offers.Content.push_back(std::move(*event));
        }
        response.set_content(core::WriteRecord(offers).ValueOr(""), bytes);
    }

    void Networks(const httplib::Request&, httplib::Response& response) const {
        events::CdnResponse answer{.Success = true, .Content = {}, .Errors = {}};
        for (const char* network : networks) {
            answer.Content.Api.push_back(std::string("http://servers.test") + network);
        }
        response.set_content(core::WriteRecord(answer).ValueOr(""), bytes);
    }

    void Package(const httplib::Request& request, httplib::Response& response) const {
        const auto package = ReadFile(Made(request.matches[1]) / request.matches[2].str());
        if (!package) return void(response.status = 404);
        response.set_content(*package, bytes);
    }

    /// `only sea_mail`; `only garden_party points`: the row where those count; `now` instead of `only`:
    /// nothing has to be won before. `remove lantern_road`; `all`: as the calendar says. `newer
    /// lantern_road`: all its packages in another version; `mix lantern_road sea_mail`: the first one's offer
    /// leads to packages of the second.
    std::string Follow(const std::string& line) {
        const std::lock_guard lock(_lock);
        std::istringstream words(line);
        std::string verb, event, other;
        words >> verb >> event >> other;
        if (verb == "all") return _removed.clear(), _mixed.clear(), _only.reset(), _isNow = false, "";
        if (!std::filesystem::exists(Made(event) / "offer")) return "no event is called '" + event + "'";
        if (verb == "only" || verb == "now") return _only = {event, other}, _isNow = verb == "now", "";
        if (verb == "remove") return _removed.insert(event), "";
        if (verb == "newer") return ++_newer[event], "";
        if (verb == "mix" && std::filesystem::exists(Made(other) / "offer")) return _mixed[event] = other, "";
        return "it knows `only`, `now`, `remove` and `newer EVENT`, `mix EVENT EVENT` and `all`";
    }

private:
    static constexpr std::uint32_t Rows =
        100;  // of the calendar: an event's number has its round before the row

    std::filesystem::path Made(const std::string& event) const {
        return _project / "servers/liveops" / event;
    }

    std::optional<MasterConfigEvent> OfferOf(
        const engine::XmlElement& row, std::uint32_t number, const httplib::Request& request) {
        const std::string* name = row.Attribute("event");
        const std::string* found = row.Attribute("counts");
        const std::string counts = found ? *found : "";
        const bool isAsked = _only && name && *_only == std::pair(*name, counts);
        const bool isOff = _only || row.Attribute("onlyWhenAsked") || !IsInTime(row, request);
        if (!name || _removed.contains(*name) || (isOff && !isAsked)) return std::nullopt;
        auto made = ReadOffer(*name, counts);
        if (!made) return std::nullopt;
        made->Meta.EventId = IdOf(number, request);
        for (auto& award : made->Awards) {
            award.AwardId = _rounds.AwardIn(made->Meta.EventId / Rows, award.AwardId);
        }
        made->Meta.DurationSec = NumberOf(row, "days") * static_cast<std::uint32_t>(day);
        made->SpecificConfigData = LockOf(_isNow ? engine::XmlElement() : row);
        for (const auto& [condition, type] : conditions) {
            const std::uint32_t value = _isNow ? 0 : NumberOf(row, condition);
            if (value > 0) made->Meta.StartConditions[static_cast<std::uint32_t>(type)] = value;
        }
        if (const auto mixed = _mixed.find(*name); mixed != _mixed.end()) {
            if (const auto other = ReadOffer(mixed->second)) made->Packages = other->Packages;
        }
        for (auto& package : made->Packages) package.UpdatedAtUnix += _newer[*name];
        return made;
    }

    /// `counts`: what counts in it, if not its own levels.
    std::optional<MasterConfigEvent> ReadOffer(
        const std::string& event, const std::string& counts = {}) const {
        const auto made =
            core::ReadRecord<MasterConfig>(ReadFile(Made(event) / ("offer" + counts)).value_or(""));
        return made && !made->Content.empty() ? std::optional(made->Content.front()) : std::nullopt;
    }

    /// locked="levels 20; sessions 3" need="1": it is shown before it opens.
    static std::vector<std::uint8_t> LockOf(const engine::XmlElement& row) {
        events::GradualLaunchConfig lock{.Conditions = {}, .Count = NumberOf(row, "need")};
        const std::string* locked = row.Attribute("locked");
        std::istringstream in(locked ? *locked : "");
        for (std::string word; std::getline(in, word, ';');) {
            std::istringstream condition(word);
            std::string name;
            std::uint32_t value = 0;
            condition >> name >> value;
            if (const auto type = engine::FromName<EventConditionType>(name))
                lock.Conditions[static_cast<std::uint32_t>(*type)] = value;
        }
        const std::string bytes = core::WriteRecord(lock).ValueOr("");
        return {bytes.begin(), bytes.end()};
    }

    /// Each row gets a new number after some weeks, unless the game still has the event of an earlier one.
    /// They take turns: each week another one.
    std::uint32_t IdOf(std::uint32_t row, const httplib::Request& request) const {
        std::istringstream held(request.get_header_value("X-Quell-Cached"));
        for (std::string id; std::getline(held, id, ',');) {
            std::int64_t number = 0;
            if (engine::ParseWhole(id, number) && number % Rows == row)
                return static_cast<std::uint32_t>(number);
        }
        return _rounds.At(LocalServer::Now(request), row) * Rows + row;
    }

    /// Rows may have dates: from="2026-12-01" until="2026-12-24", by the clock of the game that asks.
    static bool IsInTime(const engine::XmlElement& row, const httplib::Request& request) {
        const std::string today = engine::Date::FromUnix(LocalServer::Now(request)).Format("yyyy-MM-dd");
        const std::string *from = row.Attribute("from"), *until = row.Attribute("until");
        return (!from || *from <= today) && (!until || today <= *until);
    }

    std::filesystem::path _project;
    std::mutex _lock;
    std::optional<std::pair<std::string, std::string>> _only;  // an event, and what counts in it
    bool _isNow = false;
    std::set<std::string> _removed;
    std::map<std::string, std::uint32_t> _newer;
    std::map<std::string, std::string> _mixed;
    EventRounds _rounds;
};

}  // namespace

/// Live events: what is on, and the packages, from two content networks. Either may fail:
/// `server /liveops/network1 status 503`.
void ServeLiveOps(LocalServer& server, const std::filesystem::path& project) {
    const auto service = std::make_shared<LiveOps>(project);
    const auto to = [service](auto method) {
        return [service, method](const httplib::Request& request, httplib::Response& response) {
            (*service.*method)(request, response);
        };
    };
    server.Get("/liveops/api/v2/event_core", to(&LiveOps::Offer));
    server.Get("/liveops/api/v2/coord", to(&LiveOps::Networks));
    for (const std::string network : networks)
        server.Get(network + "([a-z0-9_]+)/([a-z]+)", to(&LiveOps::Package));
    server.OnScript("/liveops", [service](const std::string& words) { return service->Follow(words); });
}

}  // namespace servers
