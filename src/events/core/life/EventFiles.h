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

/// What all kinds store of an event, by the same numbers. Each kind's own record has it among its fields.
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

/// "common_data" of a kind. `Meta` is an `EventRecord` with the order of fields that the kind stores.
template <class Meta>
struct CommonEventsData {
    std::string Version;
    std::vector<Meta> CachedEvents, PreRemovedEvents;
    std::uint64_t Flags = 0;  // 1: the tutorial has been shown
    bool MigrationComplete = false;
};

/// "finish_data"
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

/// Tells of a kind's saved files that can't be read or written.
template <class T>
core::SavedRecordCare<T> CareOf(
    const EventTypeInfo& kind, const std::string& record = engine::ShortName(typeid(T))) {
    return {
        .Report = [failures = FailuresOf(kind.Name, kind.Version),
                      record = std::string(kind.RecordSpace) + record](const core::SavedRecordFault& fault) {
            using enum core::SavedRecordFault::Kind;
            if (fault.What == BadCopy) return;
            failures.Report(fault.File.string(),
                fault.What == Lost ? "read_exception" : "write_exception",
                record,
                fault.Why);
        }};
}

/// In older games a record was a single file with its very name.
inline void TakeOldFile(core::LocalStorage& storage, const engine::Path& folder, const std::string& file) {
    const engine::Path full = core::ApplicationUtils::OpsSaveDirectory() / folder;
    if (engine::Files().Exists(full / file)) core::OldData(storage).TryMigrate({file, full, {full / file}});
}

/// Changes a record, and saves it if that made a difference.
template <class T, class F>
void Change(core::SavedRecord<T>& record, F change) {
    const auto before = core::WriteRecord(*record);
    change(*record);
    const auto now = core::WriteRecord(*record);
    if (!record.IsOnDisk() || !before || !now || *before != *now) record.SaveLater();
}

/// What map and postcard remember of their events, in two files.
template <class Meta, class Progress>
class EventFiles final : public EventStore {
public:
    EventFiles(core::LocalStorage& storage, const engine::Path& folder, const EventTypeInfo& kind)
        : _storage(storage), _common(storage,
                                 Taken(storage, folder, "common_data"),
                                 "common_data",
                                 CareOf<Common>(kind, RecordName("CommonData"))),
          _finished(storage,
              Taken(storage, folder, "finish_data"),
              "finish_data",
              CareOf<Finished>(kind, RecordName("FinishData"))) {}

    StoredEvents Read() override {
        return {_common->Version,
            (_common->Flags & TutorialShown) != 0,
            {_common->CachedEvents.begin(), _common->CachedEvents.end()},
            {_common->PreRemovedEvents.begin(), _common->PreRemovedEvents.end()},
            {_finished->FinishedEvents.begin(), _finished->FinishedEvents.end()}};
    }
    void Save(const StoredEvents& events) override {
        Change(_common, [&](Common& common) {
            common.Version = events.Version;
            common.CachedEvents = Metas(events.Cached);
            common.PreRemovedEvents = Metas(events.PreRemoved);
            common.Flags =
                events.IsTutorialShown ? common.Flags | TutorialShown : common.Flags & ~TutorialShown;
        });
        Change(_finished, [&](Finished& finished) { finished.FinishedEvents = Metas(events.Finished); });
    }
    std::unique_ptr<EventProgress> MakeProgress(LiveEvent& event) override {
        return std::make_unique<Progress>(event, _storage);
    }

private:
    using Common = CommonEventsData<Meta>;
    using Finished = FinishedEventsData<Meta>;
    static constexpr std::uint64_t TutorialShown = 1;

    /// "MapSimpleCommonData"
    static std::string RecordName(const std::string& ending) {
        constexpr std::string_view shared = "EventMetaData";
        const std::string meta = engine::ShortName(typeid(Meta));
        return meta.substr(0, meta.size() - shared.size()) + ending;
    }
    static const engine::Path& Taken(
        core::LocalStorage& storage, const engine::Path& folder, const std::string& file) {
        TakeOldFile(storage, folder, file);
        return folder;
    }
    static std::vector<Meta> Metas(const std::vector<EventRecord>& events) {
        std::vector<Meta> metas;
        for (const EventRecord& event : events) metas.push_back(Meta{event});
        return metas;
    }
    core::LocalStorage& _storage;
    core::SavedRecord<Common> _common;
    core::SavedRecord<Finished> _finished;
};

}  // namespace events
