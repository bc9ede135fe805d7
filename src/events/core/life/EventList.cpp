#include "events/core/life/EventList.h"

#include "core/container/ProjectContext.h"
#include "core/data/Version.h"
#include "core/runtime/Delays.h"
#include "core/storage/Deed.h"
#include "engine/run/Routine.h"
#include "events/core/life/EventTime.h"
#include "gameplay/records/GameSaveRegistry.h"
#include "services/scenes/SceneHelper.h"

#include <algorithm>
#include <iterator>
#include <set>
#include <utility>

namespace events {

namespace {

AnalyticsEventMeta MetaOf(const EventTypeInfo& kind, const EventRecord& event) {
    return {
        event.AnalyticsId, event.EventId, std::string(kind.Name), std::string(kind.Version), event.Segment};
}

}  // namespace

EventList::EventList(const EventTypeInfo& kind, EventsHost& host)
    : _kind(kind), _host(host), _store(kind.OpenStore(host.Storage)), _known(_store->Read()) {
    const auto version = core::Version::Parse(_known.Version);
    const bool isOld = !version || *version < core::Version::Parse(kind.OldestData);
    _wantsFreshOffers = isOld && !_known.Events.empty();
    bool hasChanged = std::exchange(_known.Version, std::string(kind.Version)) != kind.Version;
    for (EventRecord& event : _known.Events) {
        if (event.Place != EventPlace::Leaving) continue;
        event.Place = EventPlace::Finished;
        _host.RemovePackages(event.PackagesData);
        const bool mayComeBack = event.HasFlag(EventFlag::RemovedFromConfig);
        if (!mayComeBack) ForgetLevels(event.EventId);
        hasChanged = true;
    }
    if (hasChanged) Save();
}

EventList::~EventList() = default;

void EventList::Save() {
    const core::Deed all(_host.Storage);
    _store->Save(_known);
}

EventRecord* EventList::FindRecord(std::uint32_t event) {
    const auto found = std::ranges::find(_known.Events, event, &EventRecord::EventId);
    return found == _known.Events.end() ? nullptr : &*found;
}

// ---- What is offered

void EventList::SetEvents(const std::vector<MasterConfigEvent>& offers, bool areFresh) {
    std::vector<MasterConfigEvent> valid;
    std::ranges::copy_if(
        offers, std::back_inserter(valid), [&](const auto& offer) { return IsValid(offer); });
    if (areFresh) Miss(_kind.EndsWhenNotOffered ? valid : offers);
    for (const MasterConfigEvent& offer : valid) SetEvent(offer);
}

bool EventList::IsValid(const MasterConfigEvent& offer) const {
    if (_kind.IsWhole) return offer.Meta.EventId != 0 && _kind.IsWhole(offer);
    const auto miss = [&](std::string_view object, const std::string& message) {
        FailuresOf(_kind.Name, _kind.Version)
            .Report("config",
                "invalid_value",
                object,
                message + ". ev id: " + std::to_string(offer.Meta.EventId));
        return false;
    };
    if (offer.Meta.EventId == 0) return miss("event", "event has no id");
    if (offer.Awards.empty()) return miss("awards", "awards are null");
    if (offer.Packages.empty()) return miss("packages", "packages are null");
    bool isValid = true;
    for (const EventPackageType type : _kind.Packages) {
        if (!FindPackage(offer.Packages, type))
            isValid = miss("packages", std::string(engine::NameOf(type)) + " package null");
    }
    return isValid;
}

/// Finds events that are no longer offered, and lets them leave.
void EventList::Miss(const std::vector<MasterConfigEvent>& offers) {
    const bool endsAtOnce = _kind.EndsWhenNotOffered;
    const auto isOffered = [&](const EventRecord& event) {
        return std::ranges::any_of(
            offers, [&](const MasterConfigEvent& offer) { return offer.Meta.EventId == event.EventId; });
    };
    std::vector<EventRecord*> missed;
    for (EventRecord& event : _known.Events) {
        const bool isFromElsewhere = event.HasFlag(EventFlag::AppearedFromSync) && !offers.empty();
        const bool isAwaited = event.Place == EventPlace::Cached && !isFromElsewhere;
        if (isAwaited && !isOffered(event)) missed.push_back(&event);
    }
    if (missed.empty()) return;
    const core::Deed all(_host.Storage);
    for (EventRecord* event : missed) {
        const bool isOver =
            endsAtOnce && event->GeneralState == GeneralState::Finished && Now() >= event->FinishDate();
        if (!isOver) {  // the event may be offered again
            MetaOf(_kind, *event).Send("lo_state", {EventState::disappeared, ""});
            event->SetFlag(EventFlag::RemovedFromConfig);
        }
        event->MarkedFinishedDate = Now();
        event->Place = EventPlace::Leaving;
        if (endsAtOnce) Drop(*event);
    }
    Save();
}

/// Ends an event now, whether it is live or only a record.
void EventList::Drop(EventRecord& event) {
    if (LiveEvent* live = Find(event.EventId)) return live->Remove();
    _host.RemovePackages(event.PackagesData);
    event.Place = EventPlace::Finished;
}

void EventList::SetEvent(const MasterConfigEvent& offer) {
    const std::uint32_t id = offer.Meta.EventId;
    EventRecord* known = FindRecord(id);
    const bool mayComeBack = known && known->HasFlag(EventFlag::RemovedFromConfig);
    bool isNew = !known;
    if (known && known->Place == EventPlace::Finished) {
        if (!mayComeBack) return;  // an event that is finished doesn't begin again
        if (_kind.EndsWhenNotOffered) {
            isNew = true;
            *known = {.EventId = id};
            ForgetLevels(id);  // the game may have been killed in one of its levels
        }
    }
    if (mayComeBack) {
        known->SetFlag(EventFlag::RemovedFromConfig, false);
        known->MarkedFinishedDate = 0;
        known->Place = EventPlace::Cached;
        Save();
    }
    if (LiveEvent* live = Find(id)) return live->Update(offer);

    if (!known) {
        known = &_known.Events.emplace_back(_store->ReadUnlisted(id));
        known->Avatars = offer.Avatars;
        isNew = known->StartDate == 0;
    }
    EventRecord& event = *known;
    if (event.AnalyticsId.empty()) event.AnalyticsId = offer.Meta.AnalyticsId;
    const auto live = std::make_shared<LiveEvent>(*this, event, offer);
    _live.push_back(live);
    if (isNew) live->Meta().Send("lo_state", {"new", ""});
    live->Start(isNew);
    Changed.Raise();
}

void EventList::Forget() {
    // If the game is killed now, no event may stay on the disk as finished: it wouldn't begin again.
    const core::Deed all(_host.Storage);
    for (const auto& event : Live()) {
        if (event) event->Remove();
    }
    _ended.clear();  // ended events still point to their records
    _known.Events.clear();
    _known.IsTutorialShown = false;
    Save();
}

// ---- Live events

std::vector<engine::Ref<LiveEvent>> EventList::Live() const {
    std::vector<engine::Ref<LiveEvent>> events;
    for (const auto& event : _live) events.emplace_back(*event);
    return events;
}

LiveEvent* EventList::Find(std::uint32_t event) const {
    const auto found = std::ranges::find(_live, event, [](const auto& live) { return live->Id(); });
    return found == _live.end() ? nullptr : found->get();
}

std::vector<std::uint32_t> EventList::Held() const {
    std::vector<std::uint32_t> held;
    for (const EventRecord& event : _known.Events) {
        // An event whose stored offer is lost isn't live yet, but goes on if the server offers it again.
        const bool isHere = event.Place == EventPlace::Cached || Find(event.EventId);
        // Some kinds end when they aren't offered. Their events are held until the player has been told how
        // they ended.
        const bool mayGo =
            event.GeneralState == GeneralState::Idle || event.HasFlag(EventFlag::FinishPopupShown);
        if (isHere && !(mayGo && _kind.EndsWhenNotOffered)) held.push_back(event.EventId);
    }
    return held;
}

std::uint32_t EventList::FinishedCount(bool isOnlyWon) const {
    // If a kind's events begin anew when they are offered again, its files don't say which were won.
    const bool beginsAnew = _kind.EndsWhenNotOffered;
    if (isOnlyWon && beginsAnew) return 0;
    std::set<std::uint32_t> finished;  // older games stored some events twice
    for (const EventRecord& event : _known.Events) {
        const bool isOver = event.HasFlag(EventFlag::RemovedFromConfig)
                                ? !beginsAnew
                                : event.GeneralState == GeneralState::Finished;
        const bool isWon = event.FinishReason == FinishReason::Complete;
        if (isOver && (isWon || !isOnlyWon)) finished.insert(event.EventId);
    }
    return static_cast<std::uint32_t>(finished.size());
}

void EventList::Leave(EventRecord& event) {
    event.SetFlag(EventFlag::RemovedFromConfig, false);  // the event stays over, even if it is offered again
    if (event.Place == EventPlace::Cached) event.Place = EventPlace::Leaving;
    Save();
}

/// Deletes the saves of the event's levels. If a level is on the screen, that waits until it is left, because
/// the board uses its save.
void EventList::ForgetLevels(std::uint32_t event) {
    using services::SceneHelper;
    const auto forget = [mode = _kind.Mode, event] {
        core::ProjectContext::GetInstance<gameplay::GameSaveRegistry>()->ClearAll(
            mode, std::to_string(event));
    };
    const auto isPlaying = [] { return SceneHelper::CurrentScene() == services::ProjectScenes::Game; };
    if (!isPlaying()) return forget();
    engine::Run(*this, [=]() -> engine::Routine {
        co_await engine::Until([=] { return !isPlaying(); });
        forget();
    });
}

void EventList::End(LiveEvent& event) {
    const auto found = std::ranges::find_if(_live, [&](const auto& live) { return live.get() == &event; });
    if (found == _live.end()) return;
    _ended.push_back(std::move(*found));
    _live.erase(found);
    ForgetLevels(event.Id());
    FindRecord(event.Id())->Place = EventPlace::Finished;
    if (event.State() == GeneralState::Finished) Finished.Raise(event);
    Save();  // may delete the event's progress
    core::DelayFrames(*this, [this] { _ended.clear(); });
    Changed.Raise();
}

void EventList::Visited() {
    if (!std::exchange(_known.IsTutorialShown, true)) Save();
}

}  // namespace events
