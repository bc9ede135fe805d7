#pragma once

#include "core/storage/SavedRecord.h"
#include "events/core/life/EventType.h"
#include "events/preparation/records/PreparationRecords.h"

#include <map>
#include <memory>

namespace events::preparation {

/// All that preparation events have on the disk. An event's state, its times and what the player has seen
/// stand in its own record, its packages in another. The list of events and the progress of each share them.
class PreparationFiles final : public EventStore {
public:
    explicit PreparationFiles(core::LocalStorage& storage);

    StoredEvents Read() override;
    void Save(const StoredEvents& events) override;
    std::unique_ptr<EventProgress> MakeProgress(LiveEvent& event) override;

    struct OfEvent {
        core::SavedRecord<EventPersistantData> Event;
        core::SavedRecord<EventConfigData> Config;
        core::SavedRecord<EventPackagesPersistantData> Packages;
    };
    core::SavedRecord<EventsPersistantData> Common;
    OfEvent& Of(std::uint32_t event);

private:
    /// Nothing is left of it but its entry in the common data.
    void Remove(std::uint32_t event);
    EventRecord ReadEvent(const CachedEventPersistantData& event);
    void SaveEvent(const EventRecord& event);

    core::LocalStorage& _storage;
    std::map<std::uint32_t, std::unique_ptr<OfEvent>> _events;
};

}  // namespace events::preparation
