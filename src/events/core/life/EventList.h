#pragma once

#include "events/core/life/EventsHost.h"
#include "events/core/life/LiveEvent.h"

#include <memory>
#include <vector>

namespace events {

/// All events of one kind that this game remembers:
///
/// cached --the player was told its end, or it isn't offered any more--> leaving --the next start--> finished
///
/// Cached events are live, and so are leaving ones until the game ends. An event that is offered again goes
/// on where it was. If its kind has `EndsWhenNotOffered`, it begins anew.
class EventList final : public engine::Tracked {
public:
    EventList(const EventTypeInfo& kind, EventsHost& host);
    ~EventList() override;

    const EventTypeInfo& Info() const { return _kind; }
    EventsHost& Host() const { return _host; }
    /// Whether the offers of the last run must be deleted: the stored events are very old, so these offers
    /// may not fit them.
    bool WantsFreshOffers() const { return _wantsFreshOffers; }

    /// Takes all offers for this kind. Events begin, change, or leave because they aren't offered any more.
    /// Offers of an earlier run aren't fresh and let none leave, because the kind may have been off then.
    void SetEvents(const std::vector<MasterConfigEvent>& offers, bool areFresh = true);

    /// The player has deleted their data: all events end and are forgotten.
    void Forget();

    /// Live events, in the order of their offers. This is a copy, because an event may end during a loop over
    /// them.
    std::vector<engine::Ref<LiveEvent>> Live() const;
    /// The live event with this id, or none.
    LiveEvent* Find(std::uint32_t event) const;
    /// The ids of the events that the game already has, for the next question to the server.
    std::vector<std::uint32_t> Held() const;
    std::uint32_t FinishedCount(bool isOnlyWon) const;

    engine::Event<> Changed;  // an event has begun or ended
    /// `Launched` is raised in each run of the game. `Finished` isn't raised for an event that was removed
    /// before its end, because it isn't offered any more, or the player's data were deleted.
    engine::Event<LiveEvent&> Launched, Finished, LevelsValidated;

    // ---- Called by the events in this list

    void Save();
    /// Marks an event as leaving, because the player knows how it ended. At the next start it is finished.
    void Leave(EventRecord& event);
    /// Removes an event that is over. The object lives for one more frame, because its own functions may
    /// still be running.
    void End(LiveEvent& event);
    /// Whether no event of this kind was ever visited, so that the tutorial opens by itself.
    bool IsFirstVisit() const { return !_known.IsTutorialShown; }
    void Visited();
    std::unique_ptr<EventProgress> MakeProgress(LiveEvent& event) { return _store->MakeProgress(event); }

private:
    EventRecord* FindRecord(std::uint32_t event);
    bool IsValid(const MasterConfigEvent& offer) const;
    void Miss(const std::vector<MasterConfigEvent>& offers);
    void SetEvent(const MasterConfigEvent& offer);
    void Drop(EventRecord& event);
    void ForgetLevels(std::uint32_t event);

    const EventTypeInfo& _kind;
    EventsHost& _host;
    std::unique_ptr<EventStore> _store;
    StoredEvents _known;
    bool _wantsFreshOffers = false;
    std::vector<std::shared_ptr<LiveEvent>> _live, _ended;
};

}  // namespace events
