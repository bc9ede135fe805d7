#pragma once

#include "core/data/ApplicationUtils.h"
#include "core/storage/OldData.h"
#include "core/storage/SavedRecord.h"
#include "engine/base/ClassName.h"
#include "events/core/life/EventType.h"
#include "events/core/reports/EventsCoreAnalytics.h"

#include <string>
#include <utility>
#include <vector>

namespace events {

/// The fields that the stored records of all kinds of events share, under the same numbers. Each kind's own
/// record has more fields.
inline constexpr auto EventRecordFields = core::Record({},
    core::Stored(1, &EventRecord::EventId),
    core::Stored(2, &EventRecord::StartDate),
    core::Stored(3, &EventRecord::Duration),
    core::Stored(4, &EventRecord::GeneralState),
    core::Stored(5, &EventRecord::Flags),
    core::Stored(6, &EventRecord::FinishReason),
    core::Stored(7, &EventRecord::MarkedFinishedDate),
    core::Stored(8, &EventRecord::AnalyticsId),
    core::Stored(9, &EventRecord::Segment));

/// The content of the file "common_data" of one kind of events. `Meta` is an `EventRecord` with the order of
/// fields that this kind stores.
template <class Meta>
struct CommonEventsData {
    std::string Version;
    std::vector<Meta> CachedEvents, PreRemovedEvents;
    std::uint64_t Flags = 0;         // 1: the tutorial has been shown
    bool MigrationComplete = false;  // only other builds of the game use this
};

/// The content of the file "finish_data" of one kind of events.
template <class Meta>
struct FinishedEventsData {
    std::vector<Meta> FinishedEvents;
};

}  // namespace events

template <>
inline constexpr auto core::StoredForm<events::EventPackagesData> = core::Record({.Class = 13},
    core::StoredArray(1, &events::EventPackagesData::Current),
    core::Stored(2, &events::EventPackagesData::Update));
template <class Meta>
inline constexpr auto core::StoredForm<events::CommonEventsData<Meta>> = core::Record(
    {.Container = 2, .Class = 10},
    core::Stored(1, &events::CommonEventsData<Meta>::Version),
    core::Stored(2, &events::CommonEventsData<Meta>::CachedEvents),
    core::Stored(3, &events::CommonEventsData<Meta>::PreRemovedEvents),
    core::Stored(4, &events::CommonEventsData<Meta>::Flags),
    core::Stored(5, &events::CommonEventsData<Meta>::MigrationComplete));
template <class Meta>
inline constexpr auto core::StoredForm<events::FinishedEventsData<Meta>> = core::Record(
    {.Container = 3, .Class = 11}, core::Stored(1, &events::FinishedEventsData<Meta>::FinishedEvents));

namespace events {

/// Opens a saved record of one kind of events. If the record can't be read or written, analytics get a report
/// under the kind's name. Older games stored the record as a single file with the same name.
template <class T>
core::SavedRecord<T> OpenRecord(core::LocalStorage& storage,
    const EventTypeInfo& kind,
    const engine::Path& folder,
    const engine::Path& file,
    const std::string& record = engine::ShortName(typeid(T))) {
    const engine::Path old = core::ApplicationUtils::OpsSaveDirectory() / folder / file;
    if (engine::Files().Exists(old)) {
        core::OldData(storage).TryMigrate({old.filename(), old.parent_path(), {old}});
    }
    core::SavedRecordCare<T> care;
    care.Report = [failures = FailuresOf(kind.Name, kind.Version),
                      record = std::string(kind.RecordSpace) + record](const core::SavedRecordFault& fault) {
        using enum core::SavedRecordFault::Kind;
        if (fault.What == BadCopy || fault.What == OlderCopy) return;
        failures.Report(fault.File.string(),
            fault.What == Lost ? "read_exception" : "write_exception",
            record,
            fault.Why);
    };
    return {storage, folder, file.string(), std::move(care)};
}

/// Changes a saved record, and saves it again if the change made a difference.
template <class T, class F>
void Change(core::SavedRecord<T>& record, F change) {
    const auto before = core::WriteRecord(*record);
    change(*record);
    const auto now = core::WriteRecord(*record);
    if (!record.IsOnDisk() || !before || !now || *before != *now) record.SaveLater();
}

/// Stores what maps and postcards remember of their events, in two files.
template <class Meta, class Progress>
class EventFiles final : public EventStore {
public:
    EventFiles(core::LocalStorage& storage, const engine::Path& folder, const EventTypeInfo& kind)
        : _storage(storage),
          _common(OpenRecord<Common>(storage, kind, folder, "common_data", RecordName("CommonData"))),
          _finished(OpenRecord<Finished>(storage, kind, folder, "finish_data", RecordName("FinishData"))) {}

    StoredEvents Read() override {
        StoredEvents events{_common->Version, (_common->Flags & TutorialShown) != 0, {}};
        const auto add = [&](const std::vector<Meta>& metas, EventPlace place) {
            for (const Meta& meta : metas) events.Events.emplace_back(meta).Place = place;
        };
        add(_common->CachedEvents, EventPlace::Cached);
        add(_common->PreRemovedEvents, EventPlace::Leaving);
        add(_finished->FinishedEvents, EventPlace::Finished);
        return events;
    }
    void Save(const StoredEvents& events) override {
        const auto at = [&](EventPlace place) {
            std::vector<Meta> metas;
            for (const EventRecord& event : events.Events) {
                if (event.Place == place) metas.push_back(Meta{event});
            }
            return metas;
        };
        Change(_common, [&](Common& common) {
            common.Version = events.Version;
            common.CachedEvents = at(EventPlace::Cached);
            common.PreRemovedEvents = at(EventPlace::Leaving);
            common.Flags =
                events.IsTutorialShown ? common.Flags | TutorialShown : common.Flags & ~TutorialShown;
        });
        Change(_finished, [&](Finished& finished) { finished.FinishedEvents = at(EventPlace::Finished); });
    }
    std::unique_ptr<EventProgress> MakeProgress(LiveEvent& event) override {
        return std::make_unique<Progress>(event, _storage);
    }

private:
    using Common = CommonEventsData<Meta>;
    using Finished = FinishedEventsData<Meta>;
    static constexpr std::uint64_t TutorialShown = 1;

    /// The name of a record in reports, such as "MapSimpleCommonData".
    static std::string RecordName(const std::string& ending) {
        constexpr std::string_view shared = "EventMetaData";
        const std::string meta = engine::ShortName(typeid(Meta));
        return meta.substr(0, meta.size() - shared.size()) + ending;
    }

    core::LocalStorage& _storage;
    core::SavedRecord<Common> _common;
    core::SavedRecord<Finished> _finished;
};

}  // namespace events
