#include "events/core/life/StartConditions.h"

#include "engine/run/Posted.h"
#include "events/core/life/EventTime.h"
#include "events/core/life/EventsHost.h"
#include "gameplay/records/GameProfileManager.h"
#include "platform/native/IQuellAppController.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace events {

void StartConditions::Start(
    Conditions conditions, std::optional<std::uint32_t> needed, std::function<void()> reached) {
    Stop();
    _conditions = std::move(conditions);
    _needed = needed.value_or(static_cast<std::uint32_t>(_conditions.size()));
    _reached = std::move(reached);
    _host.Profile.LevelsCompletedCountChanged.Add(*this, [this](std::uint32_t) { CheckSoon(); });
    _host.Profile.TutorialCompletionStateChanged.Add(*this, [this](bool) { Check(); });
    _host.App.SessionStateChanged.Add(*this, [this](platform::QuellSessionState state) {
        if (state == platform::QuellSessionState::started) Check();
    });
    Check();
}

void StartConditions::Stop() {
    _reached = nullptr;
    _nextDate.Stop();
    _host.Profile.LevelsCompletedCountChanged.RemoveAll(*this);
    _host.Profile.TutorialCompletionStateChanged.RemoveAll(*this);
    _host.App.SessionStateChanged.RemoveAll(*this);
}

/// The check comes a little later, after all running events have heard of a won level. So that level doesn't
/// count in an event that it begins or opens.
void StartConditions::CheckSoon() {
    engine::Post(engine::Guard(*this, [this] { Check(); }));
}

void StartConditions::Check() {
    if (!IsWaiting()) return;
    if (Met() >= _needed) {
        const auto reached = std::exchange(_reached, nullptr);
        Stop();
        return reached();
    }
    std::optional<engine::Date> next;
    for (const auto& [condition, value] : _conditions) {
        const auto moment = MomentOf(condition, value);
        if (moment && *moment > engine::Clock().UtcNow() && (!next || *moment < *next)) next = moment;
    }
    if (next) _nextDate.Start(*next, [this] { Check(); });
}

std::uint32_t StartConditions::Met() const {
    return static_cast<std::uint32_t>(std::ranges::count_if(
        _conditions, [this](const auto& condition) { return IsMet(condition.first, condition.second); }));
}

Lock StartConditions::Missing() const {
    const auto levels = _conditions.find(static_cast<std::uint32_t>(EventConditionType::Levels));
    const bool areLevels =
        levels != _conditions.end() && Met() + 1 == _needed && !IsMet(levels->first, levels->second);
    return {.Done = static_cast<int>(areLevels ? WonLevels() : Met()),
        .Needed = static_cast<int>(areLevels ? levels->second : _needed),
        .AreLevels = areLevels};
}

std::uint32_t StartConditions::WonLevels() const {
    std::uint32_t won = 0;
    for (const auto mode : _host.CountedModes) won += _host.Profile.GetLevelsCompleted(mode);
    return won;
}

ConditionCount StartConditions::GetConditionCount(std::uint32_t index) const {
    if (_conditions.empty()) return {};
    std::vector<ConditionCount> missing;
    for (const auto& [condition, value] : _conditions) {
        if (IsWaiting() && !IsMet(condition, value))
            missing.push_back({condition, value, CountOf(condition).value_or(0)});
    }
    if (!missing.empty()) return missing[index < missing.size() ? index : 0];
    const auto& [condition, value] = *_conditions.begin();
    return {condition, value, value};
}

bool StartConditions::CanBeMet() const {
    const auto known = std::ranges::count_if(_conditions, [this](const auto& condition) {
        return IsKnown(condition.first) || _host.Game.GetConditionCount(condition.first);
    });
    return static_cast<std::uint32_t>(known) >= _needed;
}

std::optional<std::uint32_t> StartConditions::CountOf(std::uint32_t condition) const {
    switch (static_cast<EventConditionType>(condition)) {
    case EventConditionType::Levels:
        return WonLevels();
    case EventConditionType::Sessions:
        return static_cast<std::uint32_t>(std::max(_host.App.SessionNumber(), 0));
    default:
        return IsKnown(condition) ? std::nullopt : _host.Game.GetConditionCount(condition);
    }
}

bool StartConditions::IsMet(std::uint32_t condition, std::uint32_t value) const {
    if (const auto count = CountOf(condition)) return *count >= value;
    if (condition == static_cast<std::uint32_t>(EventConditionType::Tutorial))
        return _host.Profile.IsZoomTutorialCompleted();
    const auto moment = MomentOf(condition, value);
    return moment && *moment <= engine::Clock().UtcNow();
}

std::optional<engine::Date> StartConditions::MomentOf(std::uint32_t condition, std::uint32_t value) const {
    switch (static_cast<EventConditionType>(condition)) {
    case EventConditionType::DateLocal:
        return engine::Clock().ToUtc(core::FromLocalSeconds(value));
    case EventConditionType::DateUtc:
        return engine::Date::FromUnix(value);
    case EventConditionType::Days: {
        const engine::Date installed =
            engine::Clock().ToLocal(_host.App.InstallDate()).Midnight() + engine::Duration::Hours(7);
        return engine::Clock().ToUtc(installed + engine::Duration::Days(value));
    }
    default:
        return std::nullopt;
    }
}

std::optional<std::uint32_t> StartConditions::StartDate(const Conditions& conditions) {
    std::optional<std::uint32_t> earliest;
    for (const auto& [condition, value] : conditions) {
        std::uint32_t date = value;
        if (condition == static_cast<std::uint32_t>(EventConditionType::DateUtc)) {
            const engine::Date local = engine::Clock().ToLocal(engine::Date::FromUnix(value));
            date = static_cast<std::uint32_t>(core::ToLocalSeconds(local));
        } else if (condition != static_cast<std::uint32_t>(EventConditionType::DateLocal)) {
            continue;
        }
        earliest = std::min(earliest.value_or(date), date);
    }
    return earliest;
}

bool StartConditions::IsKnown(std::uint32_t condition) {
    return !engine::NameOf(static_cast<EventConditionType>(condition)).empty();
}

}  // namespace events
