#pragma once

#include "core/container/Service.h"
#include "events/core/api/IEventScreens.h"
#include "events/core/life/EventList.h"
#include "services/features/Feature.h"

#include <map>
#include <memory>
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
class PlayerAvatars;
}  // namespace services

namespace events {

/// What the game gives.
struct EventsSetup {
    std::shared_ptr<const EventsSettings> Settings;  // none: the game has no live events
    std::vector<const EventTypeInfo*> Kinds;         // in the order in which they are asked
};

/// An event that can be played now.
struct EventPlayInfo {
    std::uint32_t EventTypeId = 0;
    std::uint32_t EventId = 0;
    std::uint32_t FinishDateUnixSec = 0;  // on the player's clock
    std::uint32_t AvailableLevels = 0;
    EventLevelMode LevelsMode = EventLevelMode::Self;
};

enum class EventFinishFilter { All, Win };
struct EventsFinishesInfo {
    std::uint32_t Total = 0;
    std::map<std::uint32_t, std::uint32_t> FinishesBySubs;  // by kind
};

/// What may be forbidden to a kind of events while the game runs.
enum class KindRestriction { BeginsNothingNew, Hidden };

/// Live events: hears what the server offers, and has one LiveEvent for each event that this player gets.
class EventsController final : public core::Service<core::LocalStorage,
                                   platform::IConfigController,
                                   platform::IQuellAppController,
                                   platform::VNetwork,
                                   gameplay::GameProfileManager,
                                   services::IAwardsInitializer,
                                   services::PlayerAvatars> {
public:
    explicit EventsController(EventsSetup setup);
    ~EventsController() override;

    /// Off also when the remote key `events_core_enabled` isn't 1.
    bool IsEnabled() const { return _parts != nullptr; }
    const EventsSettings& Settings() const { return *_setup.Settings; }

    /// Those that live now, kind by kind, each kind's oldest first. An event may end while somebody walks
    /// over them, so this is a copy.
    std::vector<engine::Ref<LiveEvent>> Events() const;
    /// None: it is not offered, or gone.
    LiveEvent* Find(std::uint32_t kind, std::uint32_t event) const;
    /// One has come or gone.
    engine::Event<> EventsChanged;
    engine::Event<LiveEvent&> EventLaunched, EventFinished, EventLevelsValidated;
    /// Those that can be played now.
    std::vector<EventPlayInfo> GetEventsInfos() const;
    EventsFinishesInfo GetFinishedEventsCount(EventFinishFilter filter) const;

    /// Those that are switched on.
    std::vector<EventList*> Kinds() const;
    /// Hidden kinds go on, but the player sees and hears nothing of them.
    bool IsHidden(const EventTypeInfo& kind) const;
    /// Until the game ends. A kind that begins nothing new goes on with the events that have begun.
    void Restrict(std::uint32_t kind, KindRestriction restriction, bool isRestricted);
    /// For a look at it: the first event of that kind opens as soon as there is one, whatever the player has
    /// earned.
    void OpenAtOnce(const EventTypeInfo& kind);

    /// Levels of that kind that were begun begin anew.
    void ClearEventsLevelsProgress(std::uint32_t kind) const;

    /// None: nothing is shown, and deeplinks are declined. They outlive this object, or are taken back first.
    void UseScreens(IEventScreens* screens);
    IEventScreens* Screens() const;

private:
    struct Parts;

    void Start(core::LocalStorage& storage,
        platform::IConfigController& config,
        platform::IQuellAppController& app,
        platform::VNetwork& network,
        gameplay::GameProfileManager& profile,
        services::IAwardsInitializer& awards,
        services::PlayerAvatars& avatars) override;

    const EventsSetup _setup;
    std::unique_ptr<Parts> _parts;  // from its start on, unless it is switched off
    services::Feature _game;        // the last member: it ends before what it hands over
};

}  // namespace events
