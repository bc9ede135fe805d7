#pragma once

#include "events/core/life/EventsHost.h"
#include "events/core/life/LiveEvent.h"

#include <memory>
#include <vector>

namespace events {

/// All events of one kind that this game knows:
///
///     cached --told everything, or no longer offered--> leaving --the next start--> finished
///
/// Cached events live, and so do leaving ones until the game ends. An event that is offered again goes on
/// where it was.
class EventList final : public engine::Tracked {
public:
    EventList(const EventTypeInfo& kind, EventsHost& host);
    ~EventList() override;

    const EventTypeInfo& Info() const { return _kind; }
    EventsHost& Host() const { return _host; }
    /// What is stored is new or very old: offers of the last run may not fit it.
    bool WantsFreshOffers() const { return _wantsFreshOffers; }

    /// All offers for this kind. Events begin, hear what is new, or find that they aren't offered any more.
    void SetEvents(const std::vector<MasterConfigEvent>& offers);

    /// The player has deleted their data: events end, and none was ever known.
    void Forget();

    /// The oldest first. An event may end while somebody walks over them, so this is a copy.
    std::vector<engine::Ref<LiveEvent>> Live() const;
    /// None: it doesn't live.
    LiveEvent* Find(std::uint32_t event) const;
    /// What the server hears of.
    std::vector<std::uint32_t> Held() const;
    std::uint32_t FinishedCount(bool isOnlyWon) const;

    engine::Event<> Changed;  // one has come or gone
    engine::Event<LiveEvent&> Launched, Finished, LevelsValidated;

    // ---- For the events in it

    void Save();
    /// The player has been told how it ended: it goes at the next start at the latest.
    void Leave(EventRecord& event);
    /// It is over. The object lives on for a frame, for those who are just busy with it.
    void End(LiveEvent& event);
    /// The tutorial of this kind comes by itself once.
    bool TakeFirstVisit();
    std::unique_ptr<EventProgress> MakeProgress(LiveEvent& event) { return _store->MakeProgress(event); }

private:
    EventRecord* FindRecord(std::uint32_t event);
    bool IsValid(const MasterConfigEvent& offer) const;
    bool HasAwards(const MasterConfigEvent& offer) const;
    void ReportFault(
        const MasterConfigEvent& offer, std::string_view object, const std::string& message) const;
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
