#pragma once

#include "core/container/Service.h"
#include "events/core/api/IEventScreens.h"
#include "events/core/life/EventList.h"
#include "services/features/Feature.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace core {
class LocalStorage;
}
namespace gameplay {
class GameProfileManager;
}
namespace platform {
class IConfigController;
class IQuellAppController;
class VNetwork;
}  // namespace platform
namespace services {
class IAwardsInitializer;
}  // namespace services

namespace events {

/// The settings and kinds of live events that the game has.
struct EventsSetup {
    std::shared_ptr<const EventsSettings> Settings;  // none: the game has no live events
    std::vector<const EventTypeInfo*> Kinds;         // in the order in which the server is asked for them
    EventsAdapter Game = {};
};

/// An event that can be played now.
struct EventPlayInfo {
    std::uint32_t EventTypeId = 0;
    std::uint32_t EventId = 0;
    std::uint32_t FinishDateUnixSec = 0;  // when the event ends, on the player's clock
    std::uint32_t AvailableLevels = 0;    // 0 if the event counts points
    EventLevelMode LevelsMode = EventLevelMode::Self;
};

enum class EventFinishFilter { All, Win };
struct EventsFinishesInfo {
    std::uint32_t Total = 0;
    std::map<std::uint32_t, std::uint32_t> FinishesBySubs;  // the number of ended events, by kind
};

/// How the game can restrict a kind of events: no new events begin, or the player doesn't see the events.
enum class KindRestriction { BeginsNothingNew, Hidden };

/// Live events: asks the server for offers, and has a LiveEvent for each event of this player.
class EventsController final : public core::Service<core::LocalStorage,
                                   platform::IConfigController,
                                   platform::IQuellAppController,
                                   platform::VNetwork,
                                   gameplay::GameProfileManager,
                                   services::IAwardsInitializer> {
public:
    explicit EventsController(EventsSetup setup);
    ~EventsController() override;

    /// Whether there are live events. The remote setting `events_core_enabled` can switch them off.
    bool IsEnabled() const { return _parts != nullptr; }
    const EventsSettings& Settings() const { return *_setup.Settings; }

    /// Live events, sorted by kind, then in the order of their offers. This is a copy, because an event may
    /// end during a loop over them.
    std::vector<engine::Ref<LiveEvent>> Events() const;
    /// The live event with these ids, or none.
    LiveEvent* Find(std::uint32_t kind, std::uint32_t event) const;
    /// Raised when an event has begun or ended.
    engine::Event<> EventsChanged;
    engine::Event<LiveEvent&> EventLaunched, EventFinished, EventLevelsValidated;  // as in EventList
    /// The events that can be played now.
    std::vector<EventPlayInfo> GetEventsInfos() const;
    EventsFinishesInfo GetFinishedEventsCount(EventFinishFilter filter) const;

    /// The kinds that are switched on.
    std::vector<EventList*> Kinds() const;
    /// Events of hidden kinds go on, but the player doesn't see them.
    bool IsHidden(const EventTypeInfo& kind) const;
    /// Sets or removes a restriction until the game ends. Under BeginsNothingNew, events that have begun go
    /// on.
    void Restrict(std::uint32_t kind, KindRestriction restriction, bool isRestricted);
    /// For developers: opens the first event of this kind as soon as there is one, without its start
    /// conditions.
    void OpenAtOnce(const EventTypeInfo& kind);

    // ---- Raised by the game, when the answers of its EventsAdapter have changed
    engine::Event<> ActiveVariantsChanged, ConditionCountChanged;

    /// Replaces the rules for cards after a level until the game ends: those of all kinds, or of one.
    void SetupWidgetLogic(
        const std::vector<banners::CardRule>& setup, std::optional<std::uint32_t> kind = {});
    const std::vector<banners::CardRule>& CardRulesOf(const EventTypeInfo& kind) const;

    /// Opens what a tapped reminder is about, by the text that it carries. Returns false if that is no
    /// visible event, or if its kind opens nothing.
    bool TryOpenFromNotification(const std::string& intent) const;

    /// Resets all begun levels in events of this kind, so that they start from the beginning.
    void ClearEventsLevelsProgress(std::uint32_t kind) const;

    /// Sets the object that shows events. None: events aren't shown, and deeplinks are declined. `screens`
    /// must outlive this object, or be replaced by none first.
    void UseScreens(IEventScreens* screens);
    IEventScreens* Screens() const;

private:
    struct Parts;

    void Start(core::LocalStorage& storage,
        platform::IConfigController& config,
        platform::IQuellAppController& app,
        platform::VNetwork& network,
        gameplay::GameProfileManager& profile,
        services::IAwardsInitializer& awards) override;

    const EventsSetup _setup;
    std::unique_ptr<Parts> _parts;  // this service's objects; null if it hasn't started, or is switched off
    services::Feature _game;        // the last member, so that it is removed before the objects that it uses
};

}  // namespace events
