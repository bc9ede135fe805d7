#include "events/preparation/records/PreparationFiles.h"

#include "events/core/life/EventFiles.h"
#include "events/core/life/EventTime.h"
#include "events/preparation/PreparationEvent.h"
#include "events/preparation/PreparationProgress.h"

#include <algorithm>
#include <utility>

namespace events::preparation {

namespace {

constexpr const char* Folder = "com.quellmoor.event.preparation";
using enum PreparationEventState;

template <class T>
core::SavedRecord<T> Open(core::LocalStorage& storage, const engine::Path& file) {
    return OpenRecord<T>(storage, PreparationInfo(), Folder, file);
}

/// What the player has seen of an event: the flags that all kinds of events have, and how preparation events
/// store them.
constexpr struct {
    EventFlag Flag;
    PreparationEventFlag Stored;
} SeenFlags[] = {
    {EventFlag::SegmentSelected, PreparationEventFlag::IsSegmentSet},
    {EventFlag::BannerDisappearShown, PreparationEventFlag::IsBannerHidden},
    {EventFlag::AvatarPromotionShown, PreparationEventFlag::IsAvatarPromotionPopupShown},
    {EventFlag::PromoPopupShown, PreparationEventFlag::IsPromoPopupShown},
    {EventFlag::ProgressCardShown, PreparationEventFlag::IsWidgetShown},
};

PreparationEventState StateOf(const EventRecord& event) {
    switch (event.GeneralState) {
    case GeneralState::Idle:
        return Wait;
    case GeneralState::Active:
        return Active;
    default:
        return event.FinishReason == FinishReason::Complete && Now() < event.FinishDate() ? Completed
                                                                                          : Finished;
    }
}

/// Whether the event is over. States that only later versions of the game know also mean that.
bool IsGone(const CachedEventPersistantData& event) {
    return event.State.AsStored() >= FullyFinished;
}

}  // namespace

PreparationFiles::PreparationFiles(core::LocalStorage& storage)
    : Common(Open<EventsPersistantData>(storage, "common_data")), _storage(storage) {}

PreparationFiles::OfEvent& PreparationFiles::Of(std::uint32_t event) {
    auto& files = _events[event];
    if (!files) {
        const std::string id = std::to_string(event);
        files.reset(new OfEvent{Open<EventPersistantData>(_storage, "events/" + id),
            Open<EventConfigData>(_storage, "events/event_configs/" + id),
            Open<EventPackagesPersistantData>(_storage, "events/event_packages/" + id)});
    }
    return *files;
}

void PreparationFiles::Remove(std::uint32_t event) {
    OfEvent& files = Of(event);
    files.Event.Remove();
    files.Config.Remove();
    files.Packages.Remove();
}

std::unique_ptr<EventProgress> PreparationFiles::MakeProgress(LiveEvent& event) {
    return std::make_unique<PreparationProgress>(event, *this);
}

StoredEvents PreparationFiles::Read() {
    const EventsPersistantData& common = *Common;
    StoredEvents events{.Version = common.Version, .IsTutorialShown = common.IsTutorialPopUpShown};
    for (const CachedEventPersistantData& event : common.CachedEvents) {
        // If an event is listed twice, its first entry counts.
        const bool isKnown = std::ranges::any_of(
            events.Events, [&](const auto& other) { return other.EventId == event.EventId; });
        if (!isKnown) events.Events.push_back(ReadEvent(event));
    }
    return events;
}

EventRecord PreparationFiles::ReadEvent(const CachedEventPersistantData& event) {
    EventRecord record{.EventId = event.EventId};
    if (IsGone(event)) {
        record.Place = EventPlace::Finished;
        record.GeneralState = GeneralState::Finished;
        record.SetFlag(EventFlag::RemovedFromConfig, event.State == DisappearedFromConfig);
        return record;
    }
    auto& files = Of(event.EventId);
    const EventPersistantData& stored = *files.Event;
    record.StartDate = stored.StartTime;
    record.Duration = stored.FinishTime - std::min(stored.StartTime, stored.FinishTime);
    record.Segment = static_cast<std::uint8_t>(stored.ContentSegment);
    const bool isWon = stored.Has(PreparationEventFlag::IsWin);
    if (stored.State == Active) record.GeneralState = GeneralState::Active;
    if (stored.State == Completed || stored.State == Finished) {
        record.GeneralState = GeneralState::Finished;
        record.FinishReason = isWon ? FinishReason::Complete : FinishReason::Timeout;
    }
    record.SetFlag(EventFlag::ConditionsPassed, stored.StartTime != 0);
    record.SetFlag(EventFlag::BannerShown, stored.IsBannerShown);
    record.SetFlag(EventFlag::ScreenShown, stored.IsEventScreenShown);
    record.SetFlag(EventFlag::FinishPopupShown, stored.NeedSkipFinishPopup);
    for (const auto& [flag, bit] : SeenFlags) record.SetFlag(flag, stored.Has(bit));
    if (stored.StartTime != 0) record.SetFlag(EventFlag::SegmentSelected);
    const MasterConfigEvent& offer = files.Config->Config;
    record.AnalyticsId = offer.Meta.AnalyticsId;
    record.Avatars = offer.Avatars;
    record.PackagesData = {files.Packages->PackagesCurrent, files.Packages->PackagesUpdate};
    return record;
}

void PreparationFiles::Save(const StoredEvents& events) {
    std::vector<CachedEventPersistantData> states;
    std::vector<std::uint32_t> ended;
    for (const EventRecord& event : events.Events) {
        if (event.Place != EventPlace::Finished) {
            states.push_back({event.EventId, StateOf(event)});
            SaveEvent(event);
            continue;
        }
        states.push_back({event.EventId,
            event.HasFlag(EventFlag::RemovedFromConfig) ? DisappearedFromConfig : FullyFinished});
        const auto& before = Common->CachedEvents;
        const auto known = std::ranges::find(before, event.EventId, &CachedEventPersistantData::EventId);
        if (known != before.end() && !IsGone(*known)) ended.push_back(event.EventId);
    }
    Change(Common, [&](EventsPersistantData& common) {
        common.Version = events.Version;
        common.IsTutorialPopUpShown = events.IsTutorialShown;
        common.CachedEvents = std::move(states);
    });
    for (const std::uint32_t event : ended) Remove(event);
}

void PreparationFiles::SaveEvent(const EventRecord& event) {
    auto& files = Of(event.EventId);
    Change(files.Event, [&](EventPersistantData& stored) {
        stored.State = StateOf(event);
        stored.StartTime = event.StartDate;
        stored.FinishTime = event.StartDate == 0 ? 0 : event.FinishDate();
        stored.ContentSegment = event.Segment;
        stored.IsBannerShown = event.HasFlag(EventFlag::BannerShown);
        stored.IsEventScreenShown = event.HasFlag(EventFlag::ScreenShown);
        stored.NeedSkipFinishPopup = event.HasFlag(EventFlag::FinishPopupShown);
        for (const auto& [flag, bit] : SeenFlags) stored.Set(bit, event.HasFlag(flag));
    });
    Change(files.Packages, [&](EventPackagesPersistantData& stored) {
        stored.PackagesCurrent = event.PackagesData.Current;
        stored.PackagesUpdate = event.PackagesData.Update;
    });
}

}  // namespace events::preparation
