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

Possessions TakeEvents(Possessions& things) {
    Possessions events;
    for (const auto& thing : things) {
        if (IsOfEvent(thing.first)) events.insert(thing);
    }
    std::erase_if(things, [](const auto& thing) { return IsOfEvent(thing.first); });
    return events;
}

long LevelsWon(const Possessions& things) {
    long levels = 0;
    for (const auto& [name, count] : things) levels += name.starts_with("levels ") ? count : 0;
    return levels;
}

}  // namespace

Watch::Watch(Ledger& ledger, Diary& diary, const Makers& makers)
    : _ledger(ledger), _diary(diary), _makers(makers), _truths(diary) {
    if (ledger.Time().Utc) {
        _safe = ledger.Safe();
        _latest = ledger.Latest();
        _events = TakeEvents(_safe);  // what was won last may be lost
        const Possessions latest = TakeEvents(_latest);
        std::erase_if(_events, [&](const auto& fact) { return !latest.contains(fact.first); });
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
    const Possessions now = WhatThePlayerHas(), events = _events;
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
        Possessions all = now;
        all.insert(_events.begin(), _events.end());
        _ledger.Set(all);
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

void Watch::FollowEvents(const Possessions& seen, long wins) {
    Possessions expected = seen;
    for (const auto& [event, won] : _events) {
        const std::string size = "size of " + event, edition = "edition of " + event, end = "end of " + event;
        if (!_events.contains(end)) continue;  // it is one of these facts itself
        const bool isForeseen = !_makers.MayHaveEnded(event) && !IsAnew();
        const long lastSecond = _events.at(end);
        const bool wasSeen = _seenEvents.contains(event);
        if (!seen.contains(event)) {
            if (lastSecond <= events::Now()) continue;
            if (wasSeen && isForeseen) _diary.Fault(event + " is gone");
            for (const std::string& fact : {event, size, edition, end}) expected[fact] = _events.at(fact);
            continue;
        }
        const long is = seen.at(event), all = seen.at(size);
        if (is != won) _diary.Note(Format("  {0}: {1} -> {2} of {3}", event, won, is, all));
        const bool hasSameLevels = seen.at(edition) == _events.at(edition);
        const bool isPossible = is >= won && (!wasSeen || is <= won + wins);
        if (isForeseen && hasSameLevels && !isPossible) _diary.Fault(event + ": nobody won or lost that");
        const bool isOver = seen.at(end) == 0;
        if (is >= all && !isOver) _diary.Fault(event + " goes on, though all is won");
        if (is < all && isOver && isForeseen && lastSecond > events::Now())
            _diary.Fault(event + " ends too early");
    }
    std::erase_if(expected, [&](const auto& fact) { return IsAnew() || _makers.MayHaveEnded(fact.first); });
    _events = std::move(expected);
    _seenEvents = seen;
}

void Watch::ExpectEvents() const {
    for (const auto& [name, won] : _events) {
        if (IsMissing(name)) _diary.Fault(Format("{0} with {1} won levels doesn't come back", name, won));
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
