#pragma once

#include "core/storage/SavedRecord.h"
#include "events/core/life/EventType.h"
#include "events/preparation/records/PreparationRecords.h"

#include <map>
#include <memory>

namespace events::preparation {

/// All files of preparation events. Each event has a record of its state, its times and what the player has
/// seen, and another one of its packages. The list of events and the progress of each event use the same
/// files.
class PreparationFiles final : public EventStore {
public:
    explicit PreparationFiles(core::LocalStorage& storage);

    StoredEvents Read() override;
    EventRecord ReadUnlisted(std::uint32_t event) override { return ReadEvent({event}); }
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
    /// Deletes the event's files. Only its entry in the common data stays.
    void Remove(std::uint32_t event);
    EventRecord ReadEvent(const CachedEventPersistantData& event);
    void SaveEvent(const EventRecord& event);

    core::LocalStorage& _storage;
    std::map<std::uint32_t, std::unique_ptr<OfEvent>> _events;
};

}  // namespace events::preparation
