#include "core/serializer/Records.h"
#include "engine/data/ValueText.h"
#include "engine/data/XmlReader.h"
#include "events/core/life/GradualLaunch.h"
#include "events/core/packages/PackageRecords.h"
#include "servers/AllServers.h"
#include "servers/EventRounds.h"

#include <algorithm>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <set>
#include <sstream>
#include <utility>
#include <vector>

namespace servers {

namespace {

using events::EventConditionType;
using events::MasterConfig;
using events::MasterConfigEvent;

constexpr const char* networks[] = {"/liveops/network1/", "/liveops/network2/"};
constexpr std::int64_t day = 24 * 3600;
constexpr std::uint32_t rows = 100;  // of the calendar, at most: an event's number ends with that of its row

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
        const auto calendar = Calendar();
        MasterConfig offers{.Success = calendar.Ok()};
        if (!calendar) offers.Errors.push_back(calendar.Fault());
        const auto all = calendar ? calendar->Children : std::vector<engine::XmlElement>();
        const auto turns = TurnsOf(all, request);
        for (std::size_t i = 0; i < all.size(); ++i) {
            if (auto event = OfferOf(all[i], turns[i], request)) offers.Content.push_back(std::move(*event));
        }
        Answer(response, *core::WriteRecord(offers));
    }

    void Networks(const httplib::Request&, httplib::Response& response) const {
        events::CdnResponse answer{.Success = true, .Content = {}, .Errors = {}};
        for (const char* network : networks) {
            answer.Content.Api.push_back(std::string("http://servers.test") + network);
        }
        Answer(response, *core::WriteRecord(answer));
    }

    void Package(const httplib::Request& request, httplib::Response& response) const {
        Answer(response, ReadFile(Made(request.matches[1]) / request.matches[2].str()));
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
        if (verb == "only" || verb == "now") {
            const auto calendar = Calendar();
            if (!calendar) return calendar.Fault();
            if (std::ranges::none_of(
                    calendar->Children, [&](const auto& row) { return IsFor(row, event, other); }))
                return "calendar.xml has no such row";
            return _only = {event, other}, _isNow = verb == "now", "";
        }
        if (verb == "remove") return _removed.insert(event), "";
        if (verb == "newer") return ++_newer[event], "";
        if (verb == "mix" && std::filesystem::exists(Made(other) / "offer")) return _mixed[event] = other, "";
        return "it knows `only`, `now`, `remove` and `newer EVENT`, `mix EVENT EVENT` and `all`";
    }

private:
    engine::Result<engine::XmlElement> Calendar() const {
        return engine::ParseXml(
            ReadFile(_project / "content/events/calendar.xml").value_or(""), "calendar.xml");
    }
    /// `counts`: what counts in it, if not its own levels.
    static bool IsFor(const engine::XmlElement& row, const std::string& event, const std::string& counts) {
        const std::string *name = row.Attribute("event"), *found = row.Attribute("counts");
        return name && *name == event && (found ? *found : "") == counts;
    }

    /// The calendar's rows take turns, each for as long as its event lasts, and with a new event each time.
    struct Turn {
        std::uint32_t Begin = 0, Days = 0;  // in a round of them all
        std::uint32_t Row = 0, EventId = 0;
        bool IsOn = false;
    };
    std::vector<Turn> TurnsOf(
        const std::vector<engine::XmlElement>& calendar, const httplib::Request& request) const {
        std::vector<Turn> turns;
        std::uint32_t round = 0;
        for (const auto& row : calendar) {
            const bool takesTurns = !row.Attribute("onlyWhenAsked") && IsInTime(row, request);
            const std::uint32_t days = takesTurns ? NumberOf(row, "days") : 0;
            turns.push_back(
                {.Begin = round, .Days = days, .Row = static_cast<std::uint32_t>(turns.size()) + 1});
            round += days;
        }
        round = std::max(round, 1u);
        const std::int64_t today = std::max<std::int64_t>(LocalServer::Now(request), 0) / day;
        for (Turn& turn : turns) {
            const std::int64_t began = today - (today + round - turn.Begin) % round;
            turn.EventId = EventRounds::At(turn.Days > 0 ? began * day : today * day) * rows + turn.Row;
        }
        // Whoever hasn't got that kind of events gets the next one instead.
        const auto now = std::ranges::find_if(
            turns, [phase = today % round](const Turn& turn) { return phase < turn.Begin + turn.Days; });
        const auto first = static_cast<std::size_t>(now - turns.begin());
        for (std::size_t i = first; i < first + turns.size(); ++i) {
            Turn& turn = turns[i % turns.size()];
            turn.IsOn = turn.Days > 0 && IsKnown(calendar[i % turns.size()], request);
            if (turn.IsOn) break;
        }
        return turns;
    }

    std::filesystem::path Made(const std::string& event) const {
        return _project / "servers/liveops" / event;
    }

    std::optional<MasterConfigEvent> OfferOf(
        const engine::XmlElement& row, const Turn& turn, const httplib::Request& request) {
        const std::string* name = row.Attribute("event");
        const std::string* found = row.Attribute("counts");
        const std::string counts = found ? *found : "";
        const bool isAsked = _only && IsFor(row, _only->first, _only->second);
        // One event at a time: whoever still has one gets the next one after that.
        const auto held = Held(request);
        const auto known = held.find(turn.Row);
        const bool isOn = !_only && turn.Days > 0 && (held.empty() ? turn.IsOn : known != held.end());
        if (!name || _removed.contains(*name) || !(isOn || isAsked)) return std::nullopt;
        auto made = ReadOffer(*name, counts);
        if (!made) return std::nullopt;
        made->Meta.EventId = known != held.end() ? known->second : turn.EventId;
        for (auto& award : made->Awards) {
            award.AwardId = EventRounds::AwardIn(made->Meta.EventId / rows, award.AwardId);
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

    /// The events that the game has, by their rows.
    static std::map<std::uint32_t, std::uint32_t> Held(const httplib::Request& request) {
        std::map<std::uint32_t, std::uint32_t> held;
        std::istringstream ids(request.get_header_value("X-Quell-Cached"));
        for (std::string id; std::getline(ids, id, ',');) {
            std::int64_t number = 0;
            if (engine::ParseWhole(id, number))
                held.try_emplace(
                    static_cast<std::uint32_t>(number % rows), static_cast<std::uint32_t>(number));
        }
        return held;
    }

    /// Games tell which kinds of events they have: "map=1.4.1;postcard=1.4.3".
    bool IsKnown(const engine::XmlElement& row, const httplib::Request& request) const {
        const std::string* name = row.Attribute("event");
        const auto kind = name ? ReadFile(Made(*name) / "kind") : std::nullopt;
        const std::string known = ";" + request.get_header_value("X-Quell-Submodule-Version");
        return kind && known.find(";" + *kind + "=") != known.npos;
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
};

}  // namespace

/// Live events: what is on, and the packages, from two content networks. Either may fail:
/// `server /liveops/network1 status 503`.
void ServeLiveOps(LocalServer& server, const std::filesystem::path& project) {
    const auto service = std::make_shared<LiveOps>(project);
    const auto by = [&service](auto method) { return std::bind_front(method, service); };
    server.Get("/liveops/api/v2/event_core", by(&LiveOps::Offer));
    server.Get("/liveops/api/v2/coord", by(&LiveOps::Networks));
    for (const std::string network : networks)
        server.Get(network + "([a-z0-9_]+)/([a-z]+)", by(&LiveOps::Package));
    server.OnScript("/liveops", by(&LiveOps::Follow));
}

}  // namespace servers
