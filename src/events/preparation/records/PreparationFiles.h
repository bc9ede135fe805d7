#pragma once

#include "core/storage/SavedRecord.h"
#include "events/core/life/EventType.h"
#include "events/preparation/records/PreparationRecords.h"

#include <map>
#include <memory>

namespace events::preparation {

/// All that preparation events have on the disk. Their list and the progress of each share the records.
class PreparationFiles {
public:
    explicit PreparationFiles(core::LocalStorage& storage);

    struct OfEvent {
        core::SavedRecord<EventPersistantData> Event;
        core::SavedRecord<EventConfigData> Config;
        core::SavedRecord<EventPackagesPersistantData> Packages;
    };
    core::SavedRecord<EventsPersistantData> Common;
    OfEvent& Of(std::uint32_t event);
    /// Nothing is left of it but its entry in the common data.
    void Remove(std::uint32_t event);

private:
    core::LocalStorage& _storage;
    std::map<std::uint32_t, std::unique_ptr<OfEvent>> _events;
};

/// The list of events as it is stored: an event's state, its times and what the player has seen stand in its
/// own record, its packages in another.
class PreparationStore final : public EventStore {
public:
    explicit PreparationStore(std::shared_ptr<PreparationFiles> files) : _files(std::move(files)) {}

    StoredEvents Read() override;
    void Save(const StoredEvents& events) override;

private:
    EventRecord ReadEvent(const CachedEventPersistantData& event);
    void SaveEvent(const EventRecord& event);

    std::shared_ptr<PreparationFiles> _files;
};

}  // namespace events::preparation
