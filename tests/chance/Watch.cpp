#include "tests/chance/Watch.h"

#include "core/container/ProjectContext.h"
#include "core/storage/LocalStorage.h"
#include "engine/run/App.h"
#include "engine/run/Frame.h"
#include "events/core/api/EventsController.h"
#include "events/core/life/EventTime.h"
#include "tests/chance/Disk.h"
#include "tests/chance/Monkey.h"

#include <algorithm>
#include <cmath>

namespace chance {

using engine::Format;

namespace {

long LevelsWon(const Possessions& things) {
    long levels = 0;
    for (const auto& [name, count] : things) levels += name.starts_with("levels ") ? count : 0;
    return levels;
}

}  // namespace

Watch::Watch(Ledger& ledger, Diary& diary, const Makers& makers)
    : _ledger(ledger), _diary(diary), _makers(makers), _truths(diary) {
    if (ledger.Time().Utc) {
        const auto safe = ledger.Safe(), latest = ledger.Latest();
        _safe = safe.Things;
        _latest = latest.Things;
        _events = safe.Events;  // what was won last may be lost
        std::erase_if(_events, [&](const auto& event) { return !latest.Events.contains(event.first); });
    }
    engine::Frames().AttachFirst(engine::Step::Begin, "chance", [this] { Begin(); });
    engine::Frames().Attach(engine::Step::Free, "chance", [this] { End(); });
}

void Watch::Begin() {
    disk::FrameBegins();
    if (!_now.empty() && engine::Clock().UnscaledTime - _changed >= _patience) _ledger.AllIsSafe();
}

void Watch::End() {
    const auto& time = dynamic_cast<engine::ManualTime&>(*engine::Clock().Source());
    _isClockWrong = std::abs(Monkey::SecondsBehind(time)) > 1;
    const Possessions now = WhatThePlayerHas();
    const PlayedEvents events = _events;
    _truths.AfterFrame(!now.empty());
    if (!now.empty()) FollowEvents(EventsOfThePlayer(), LevelsWon(now) - LevelsWon(_now));
    if (!now.empty() && (now != _now || events != _events || IsAnew())) {
        if (_now.empty()) {
            CompareWithEarlierRun(now);
        } else {
            CompareWithEarlierFrame(now);
        }
        ExpectNoMore(now, "stars", "levels DailyChallenge");
        ExpectNoMore(now, "main levels", "levels Default");
        _now = now;
        _ledger.Set({now, _events});
        _changed = engine::Clock().UnscaledTime;
    }
    _ledger.Time() = {time.Seconds, time.Utc.Ticks(), _ledger.Time().Played + engine::Clock().UnscaledDt};
    _diary.AfterFrame();
    disk::FrameEnds();
}

void Watch::CompareWithEarlierRun(const Possessions& now) {
    if (!_latest.empty()) {
        for (const auto& [name, count] : now) Compare(name, count);
        for (const auto& [name, count] : _safe) {
            if (!now.contains(name) && !ComesLater(name)) Compare(name, 0);
        }
        ExpectWholeDeed(now);
    }
    core::ProjectContext::GetInstance<core::LocalStorage>()->UserDataRemoved.Add(
        engine::App::Current(), [this] {
            _diary.Note("all data removed");
            _removed = engine::Clock().Frame;
            _ledger.Set({});  // whether they went before a death or not is one to the player
        });
}

void Watch::CompareWithEarlierFrame(const Possessions& now) {
    for (const auto& [name, count] : _now) {
        const long is = now.contains(name) ? now.at(name) : 0;
        if (is == count) continue;
        _diary.Note(Format("  {0}: {1} -> {2}", name, count, is));
        const bool isOver = !now.contains(name) && ComesLater(name);
        const bool isAllowed = isOver || IsAnew() || MayShrink(name) || MayBeDatedAnew(name);
        if (is < count && !isAllowed) _diary.Fault("it shrinks");
    }
    for (const auto& [name, count] : now) {
        if (_now.contains(name)) continue;
        _diary.Note(Format("  {0}: {1}", name, count));
        if (ComesLater(name) && _latest.contains(name))
            Compare(name, count, LevelsWon(now) - LevelsWon(_latest));
        _latest.erase(name);
    }
}

/// Whether all data have just been removed. That takes some frames.
bool Watch::IsAnew() const {
    constexpr int longest = 5;
    return _removed && engine::Clock().Frame - *_removed < longest;
}

bool Watch::MayBeDatedAnew(const std::string& name) const {
    return name.starts_with("points") && _isClockWrong;
}

void Watch::Compare(const std::string& name, long count, long wins) {
    if (MayBeDatedAnew(name)) return;
    // A lost list of main levels gets as many as were won, also those that were won again.
    const std::string most = name == "main levels" ? "levels Default" : name;
    const long safe = _safe.contains(name) ? _safe.at(name) : 0;
    const long latest = _latest.contains(most) ? _latest.at(most) : 0;
    if (count >= std::min(safe, latest) && (count <= std::max(safe, latest) + wins || MayGrow(name))) return;
    _diary.Fault(Format("{0} was {1}, then {2}, and is {3}", name, safe, latest, count));
}

void Watch::FollowEvents(const PlayedEvents& seen, long wins) {
    PlayedEvents expected = seen;
    for (const auto& [name, was] : _events) {
        const bool isForeseen = !_makers.MayHaveEnded(name) && !IsAnew();
        const bool wasSeen = _seenEvents.contains(name), isInTime = was.End > events::Now();
        if (!seen.contains(name)) {
            if (!isInTime) continue;
            if (wasSeen && isForeseen) _diary.Fault(name + " is gone");
            expected[name] = was;
            continue;
        }
        const PlayedEvent& is = seen.at(name);
        if (is.Won != was.Won)
            _diary.Note(Format("  {0}: {1} -> {2} of {3}", name, was.Won, is.Won, is.Levels));
        const bool isPossible = is.Won >= was.Won && (!wasSeen || is.Won <= was.Won + wins);
        if (isForeseen && is.Edition == was.Edition && !isPossible)
            _diary.Fault(name + ": nobody won or lost that");
        const bool isWon = is.Won >= is.Levels, isOver = is.End == 0;
        if (isWon && !isOver) _diary.Fault(name + " goes on, though all is won");
        if (!isWon && isOver && isForeseen && isInTime) _diary.Fault(name + " ends too early");
    }
    std::erase_if(expected, [&](const auto& event) { return IsAnew() || _makers.MayHaveEnded(event.first); });
    _events = std::move(expected);
    _seenEvents = seen;
}

void Watch::ExpectEvents() const {
    for (const auto& [name, event] : _events) {
        if (IsMissing(name))
            _diary.Fault(Format("{0} with {1} won levels doesn't come back", name, event.Won));
    }
}

void Watch::ExpectWholeDeed(const Possessions& now) {
    std::string done, missing;
    for (const auto& [name, count] : _latest) {
        const auto before = _safe.find(name);
        const long was = before == _safe.end() ? 0 : before->second;
        if (ComesLater(name) || count == was) continue;
        const auto found = now.find(name);
        const bool isDone = (found == now.end() ? 0 : found->second) == count;
        (isDone ? done : missing) += name + "; ";
    }
    if (!done.empty() && !missing.empty()) _diary.Fault(Format("half a deed: {0}but not {1}", done, missing));
}

void Watch::ExpectNoMore(const Possessions& now, const std::string& names, const std::string& wins) {
    long sum = 0;
    for (const auto& [name, count] : now) sum += name.starts_with(names) ? count : 0;
    if (sum > now.at(wins)) _diary.Fault(Format("{0} {1}, but {2} {3}", sum, names, now.at(wins), wins));
}

}  // namespace chance
