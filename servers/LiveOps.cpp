#include "core/serializer/Records.h"
#include "engine/data/ValueText.h"
#include "events/core/packages/PackageRecords.h"
#include "servers/AllServers.h"
#include "servers/Calendar.h"
#include "servers/EventRounds.h"

#include <algorithm>
#include <functional>
#include <iostream>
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

using events::MasterConfig;
using events::MasterConfigEvent;

constexpr const char* EventNetworks[] = {"/liveops/network1/", "/liveops/network2/"};
constexpr std::int64_t DaySeconds = 24 * 3600;

/// Offers the events of the calendar, with the packages that `./fletch content make` has made. Both are read
/// again for each answer, so a running game gets the changes.
class LiveOps {
public:
    explicit LiveOps(std::filesystem::path project)
        : _project(std::move(project)), _events(_project / "content/events") {}

    void Offer(const httplib::Request& request, httplib::Response& response) {
        const std::lock_guard lock(_lock);
        const auto [all, faults] = ReadCalendar(_events);
        for (const std::string& fault : faults) Tell("content/events/" + fault);
        for (const CalendarRow& row : all) {
            if (!row.Event.empty() && !std::filesystem::exists(Made(row.Event) / ("offer" + row.Counts)))
                Tell(row.Event + " has no packages yet: ./fletch content make content/events/" + row.Event);
        }
        // A mistake in the row of an event that the game has must not end that event. So the game gets no new
        // offers and keeps the old ones.
        const bool isHeldFaulty = std::ranges::any_of(Held(request), [&rows = all](const auto& event) {
            return event.first > 0 && event.first <= rows.size() && rows[event.first - 1].Event.empty();
        });
        MasterConfig offers{
            .Success = !isHeldFaulty && (!all.empty() || faults.empty()), .Content = {}, .Errors = faults};
        const auto turns = TurnsOf(all, request);
        for (std::size_t i = 0; i < all.size(); ++i) {
            if (auto event = OfferOf(all[i], turns[i], request)) offers.Content.push_back(std::move(*event));
        }
        Answer(response, *core::WriteRecord(offers));
    }

    void Networks(const httplib::Request&, httplib::Response& response) const {
        events::CdnResponse answer{.Success = true, .Content = {}, .Errors = {}};
        for (const char* network : EventNetworks) {
            answer.Content.Api.push_back(std::string("http://servers.test") + network);
        }
        Answer(response, *core::WriteRecord(answer));
    }

    void Package(const httplib::Request& request, httplib::Response& response) const {
        Answer(response, ReadFile(Made(request.matches[1]) / request.matches[2].str()));
    }

    /// The commands of scripts. `only sea_mail` offers only this event; `only garden_party points` chooses
    /// the row where points count. `now` is like `only`, but the event opens at once. `remove lantern_road`
    /// removes an event, and `all` goes back to the calendar. `newer lantern_road` gives all its packages a
    /// new version. `mix lantern_road sea_mail` offers the first event with the packages of the second.
    std::string Follow(const std::string& line) {
        const std::lock_guard lock(_lock);
        std::istringstream words(line);
        std::string verb, event, other;
        words >> verb >> event >> other;
        if (verb == "all") {
            _removed.clear();
            _mixed.clear();
            _only.reset();
            _isNow = false;
            return "";
        }
        if (!std::filesystem::exists(Made(event) / "offer")) return "no event is called '" + event + "'";
        if (verb == "only" || verb == "now") {
            const auto [all, faults] = ReadCalendar(_events);
            if (std::ranges::none_of(all, [&](const auto& row) { return IsFor(row, event, other); }))
                return faults.empty() ? "calendar.xml has no such row" : faults.front();
            _only = {event, other};
            _isNow = verb == "now";
        } else if (verb == "remove") {
            _removed.insert(event);
        } else if (verb == "newer") {
            ++_newer[event];
        } else if (verb == "mix" && std::filesystem::exists(Made(other) / "offer")) {
            _mixed[event] = other;
        } else {
            return "it knows `only`, `now`, `remove` and `newer EVENT`, `mix EVENT EVENT` and `all`";
        }
        return "";
    }

private:
    /// Prints a fault of the calendar on the terminal, but only once. A faulty row isn't offered, and nobody
    /// sees that in the game.
    void Tell(const std::string& fault) {
        if (_told.insert(fault).second) std::cerr << fault << std::endl;
    }

    /// Whether the row is for this event. `counts` says what counts in the event instead of its own levels.
    static bool IsFor(const CalendarRow& row, const std::string& event, const std::string& counts) {
        return row.Event == event && row.Counts == counts;
    }

    /// The rows of the calendar take turns. Each lasts as long as its event, and the event has a new number
    /// each time.
    struct Turn {
        // The turn's first day, counted from the start of the round, and its length in days. A round has a
        // turn for each row of the calendar.
        std::uint32_t Begin = 0, Days = 0;
        std::uint32_t Row = 0, EventId = 0;
        bool IsOn = false;
    };
    std::vector<Turn> TurnsOf(
        const std::vector<CalendarRow>& calendar, const httplib::Request& request) const {
        std::vector<Turn> turns;
        std::uint32_t round = 0;
        for (const auto& row : calendar) {
            const std::uint32_t days = !row.OnlyWhenAsked && IsInTime(row, request) ? row.Days : 0;
            turns.push_back(
                {.Begin = round, .Days = days, .Row = static_cast<std::uint32_t>(turns.size()) + 1});
            round += days;
        }
        round = std::max(round, 1u);
        const std::int64_t today = std::max<std::int64_t>(LocalServer::Now(request), 0) / DaySeconds;
        for (Turn& turn : turns) {
            const std::int64_t began = today - (today + round - turn.Begin) % round;
            turn.EventId =
                EventRounds::At(turn.Days > 0 ? began * DaySeconds : today * DaySeconds) * AfterLastRow +
                turn.Row;
        }
        // If the game doesn't have the kind of the present event, it gets the next event.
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
        const CalendarRow& row, const Turn& turn, const httplib::Request& request) {
        const bool isAsked = _only && IsFor(row, _only->first, _only->second);
        // A game has one event at a time. While it still has one, the next one isn't offered. An event that
        // has begun goes on after the row's last day, until its own end.
        const auto held = Held(request);
        const auto known = held.find(turn.Row);
        constexpr std::uint32_t goodbye = 2;  // days in which the game still tells how the event ended
        const bool mayLast = !row.OnlyWhenAsked && IsInTime(row, request, row.Days + goodbye);
        const bool isOn = !_only && (held.empty() ? turn.IsOn : mayLast && known != held.end());
        if (_removed.contains(row.Event) || !(isOn || isAsked)) return std::nullopt;
        auto made = ReadOffer(row.Event, row.Counts);
        if (!made) return std::nullopt;
        made->Meta.EventId = known != held.end() ? known->second : turn.EventId;
        for (auto& award : made->Awards) {
            award.AwardId = EventRounds::AwardIn(made->Meta.EventId / AfterLastRow, award.AwardId);
        }
        made->Meta.DurationSec = row.Days * static_cast<std::uint32_t>(DaySeconds);
        made->SpecificConfigData = BytesOf(_isNow ? events::GradualLaunchConfig() : row.Lock);
        if (!_isNow) made->Meta.StartConditions = row.Begin;
        if (isOn && !IsInTime(row, request)) {
            constexpr auto never = static_cast<std::uint32_t>(events::EventConditionType::ImpossibleToLaunch);
            made->Meta.StartConditions[never] = 0;
        }
        if (const auto mixed = _mixed.find(row.Event); mixed != _mixed.end()) {
            if (const auto other = ReadOffer(mixed->second)) made->Packages = other->Packages;
        }
        for (auto& package : made->Packages) package.UpdatedAtUnix += _newer[row.Event];
        return made;
    }

    /// Reads the offer of an event. `counts` says what counts in the event instead of its own levels.
    std::optional<MasterConfigEvent> ReadOffer(
        const std::string& event, const std::string& counts = {}) const {
        const auto made =
            core::ReadRecord<MasterConfig>(ReadFile(Made(event) / ("offer" + counts)).value_or(""));
        return made && !made->Content.empty() ? std::optional(made->Content.front()) : std::nullopt;
    }

    static std::vector<std::uint8_t> BytesOf(const events::GradualLaunchConfig& lock) {
        const std::string bytes = core::WriteRecord(lock).ValueOr("");
        return {bytes.begin(), bytes.end()};
    }

    /// The numbers of the events that the game has now, by their rows in the calendar.
    static std::map<std::uint32_t, std::uint32_t> Held(const httplib::Request& request) {
        std::map<std::uint32_t, std::uint32_t> held;
        std::istringstream ids(request.get_header_value("X-Quell-Cached"));
        for (std::string id; std::getline(ids, id, ',');) {
            std::int64_t number = 0;
            if (engine::ParseWhole(id, number))
                held.try_emplace(
                    static_cast<std::uint32_t>(number % AfterLastRow), static_cast<std::uint32_t>(number));
        }
        return held;
    }

    /// Whether the game has this kind of event. Games send the kinds that they have:
    /// "map=1.4.1;postcard=1.4.3".
    bool IsKnown(const CalendarRow& row, const httplib::Request& request) const {
        const auto kind = ReadFile(Made(row.Event) / "kind");
        const std::string known = ";" + request.get_header_value("X-Quell-Submodule-Version");
        return kind && known.find(";" + *kind + "=") != known.npos;
    }

    /// Whether today lies between the row's dates, or at most `daysLater` after them, by the clock of the
    /// game that asks.
    static bool IsInTime(
        const CalendarRow& row, const httplib::Request& request, std::uint32_t daysLater = 0) {
        const auto dayBefore = [now = LocalServer::Now(request)](std::uint32_t days) {
            return engine::Date::FromUnix(now - days * DaySeconds).Format("yyyy-MM-dd");
        };
        return row.From <= dayBefore(0) && (row.Until.empty() || dayBefore(daysLater) <= row.Until);
    }

    std::filesystem::path _project, _events;
    std::mutex _lock;
    std::optional<std::pair<std::string, std::string>> _only;  // an event, and what counts in it
    bool _isNow = false;
    std::set<std::string> _removed;
    std::map<std::string, std::uint32_t> _newer;
    std::map<std::string, std::string> _mixed;
    std::set<std::string> _told;
};

}  // namespace

/// The server for live events. It offers events, and their packages from two content networks. A script can
/// make either fail: `server /liveops/network1 status 503`.
void ServeLiveOps(LocalServer& server, const std::filesystem::path& project) {
    const auto service = std::make_shared<LiveOps>(project);
    const auto by = [&service](auto method) { return std::bind_front(method, service); };
    server.Get("/liveops/api/v2/event_core", by(&LiveOps::Offer));
    server.Get("/liveops/api/v2/coord", by(&LiveOps::Networks));
    for (const std::string network : EventNetworks)
        server.Get(network + "([a-z0-9_]+)/([a-z]+)", by(&LiveOps::Package));
    server.OnScript("/liveops", by(&LiveOps::Follow));
}

}  // namespace servers
