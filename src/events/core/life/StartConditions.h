#pragma once

#include "core/runtime/Deadline.h"
#include "engine/base/EnumNames.h"

#include <cstdint>
#include <functional>
#include <map>
#include <optional>

namespace events {

struct EventsHost;

/// The kinds of start conditions. Offers contain these numbers, each with a value.
enum class EventConditionType : std::uint32_t {
    DateLocal = 1,  // seconds: a date and time on the player's clock
    DateUtc = 2,    // seconds: a date and time in UTC
    Levels = 3,     // the number of levels that the player must win
    Sessions = 4,
    Tutorial = 5,  // the game's tutorial is finished; the value doesn't matter
    Days = 6,      // the number of days since the player first started the game; each day begins at 7:00
    ImpossibleToLaunch = 100,
};
constexpr auto Names(EventConditionType) {
    using engine::Named;
    return std::array{
        Named{EventConditionType::DateLocal, "dateLocal"},
        Named{EventConditionType::DateUtc, "dateUtc"},
        Named{EventConditionType::Levels, "levels"},
        Named{EventConditionType::Sessions, "sessions"},
        Named{EventConditionType::Tutorial, "tutorial"},
        Named{EventConditionType::Days, "days"},
        Named{EventConditionType::ImpossibleToLaunch, "impossibleToLaunch"},
    };
}

/// How far the player is on the way to a locked event.
struct Lock {
    int Done = 0, Needed = 0;  // won levels, if they alone would open the event; else conditions
    bool AreLevels = false;
};

/// One condition of a locked event.
struct ConditionCount {
    std::uint32_t ConditionId = 0;  // an EventConditionType, or a number that only the game knows
    std::uint32_t Needed = 0;
    std::uint32_t Current = 0;  // dates and the tutorial aren't counted: 0 until they are met
};

/// Waits until the conditions of an offer are met: won levels, sessions, a date.
class StartConditions final : public engine::Tracked {
public:
    /// The conditions' values by EventConditionType.
    using Conditions = std::map<std::uint32_t, std::uint32_t>;

    explicit StartConditions(EventsHost& host) : _host(host) {}

    /// Calls `reached` once, when the needed number of conditions is met (none: all of them). This may happen
    /// within this call. An unknown condition is never met.
    void Start(Conditions conditions, std::optional<std::uint32_t> needed, std::function<void()> reached);
    void Stop();
    bool IsWaiting() const { return _reached != nullptr; }

    /// Must be called when the game's own conditions have changed, see EventsAdapter.
    void CheckSoon();

    Lock Missing() const;
    /// One of the conditions that aren't met yet. An index that is too high means the first one. If nobody is
    /// waiting any more, returns the first condition of all, as met.
    ConditionCount GetConditionCount(std::uint32_t index) const;
    /// Whether the game knows enough of the conditions.
    bool CanBeMet() const;

    /// The earliest date among the conditions, in seconds on the player's clock.
    static std::optional<std::uint32_t> StartDate(const Conditions& conditions);
    static bool IsKnown(std::uint32_t condition);

private:
    void Check();
    std::uint32_t Met() const;
    std::uint32_t WonLevels() const;
    /// The present count of a condition. None: it isn't counted, or nobody knows it.
    std::optional<std::uint32_t> CountOf(std::uint32_t condition) const;
    bool IsMet(std::uint32_t condition, std::uint32_t value) const;
    /// When this condition will be met, in UTC. None: it doesn't depend on time.
    std::optional<engine::Date> MomentOf(std::uint32_t condition, std::uint32_t value) const;

    EventsHost& _host;
    Conditions _conditions;
    std::uint32_t _needed = 0;
    std::function<void()> _reached;  // called when the conditions are met; none: nobody is waiting
    core::Deadline _nextDate;
};

}  // namespace events
