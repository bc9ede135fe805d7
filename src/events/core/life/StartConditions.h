#pragma once

#include "core/runtime/Deadline.h"
#include "engine/base/EnumNames.h"

#include <cstdint>
#include <functional>
#include <map>
#include <optional>

namespace events {

struct EventsHost;

/// The numbers are those of offers. Each has a value of its own.
enum class EventConditionType : std::uint32_t {
    DateLocal = 1,  // seconds: the day and time on the player's clock
    DateUtc = 2,    // seconds: the same moment everywhere
    Levels = 3,     // won levels
    Sessions = 4,
    Tutorial = 5,  // has been finished, whatever the value
    Days = 6,      // since the first start; each begins at seven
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

/// Waits until what an offer asks for is so: won levels, sessions, a date.
class StartConditions final : public engine::Tracked {
public:
    /// By EventConditionType, with its value.
    using Conditions = std::map<std::uint32_t, std::uint32_t>;

    explicit StartConditions(EventsHost& host) : _host(host) {}

    /// `reached` is called once, when so many of them are met (none: all), within this call if they are. Of
    /// those that this game doesn't know none is met.
    void Start(Conditions conditions, std::optional<std::uint32_t> needed, std::function<void()> reached);
    void Stop();
    bool IsWaiting() const { return _reached != nullptr; }

    std::uint32_t Met() const;
    std::uint32_t Needed() const { return _needed; }
    /// So many more won levels are all that is missing. None: it takes something else.
    std::optional<int> LevelsToGo() const;

    /// The earliest of its dates, as seconds on the player's clock; none when there is no date among them.
    static std::optional<std::uint32_t> StartDate(const Conditions& conditions);
    static bool IsKnown(std::uint32_t condition);

private:
    void Check();
    std::uint32_t WonLevels() const;
    bool IsMet(EventConditionType condition, std::uint32_t value) const;
    /// When it will be met, in UTC. None: no clock decides that.
    std::optional<engine::Date> MomentOf(EventConditionType condition, std::uint32_t value) const;

    EventsHost& _host;
    Conditions _conditions;
    std::uint32_t _needed = 0;
    std::function<void()> _reached;  // none: nobody waits
    core::Deadline _nextDate;
};

}  // namespace events
