#pragma once

#include "core/container/VInitializeBase.h"
#include "events/core/api/EventsAdapters.h"
#include "events/core/api/IEventScreens.h"
#include "events/core/config/MasterConfigService.h"
#include "events/core/life/LiveEvent.h"
#include "events/core/packages/PackagesRegistry.h"
#include "services/features/Feature.h"
#include "services/features/IEventsCoreFacade.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace core {
class LocalStorage;
}
namespace platform {
class IConfigController;
class IQuellAbController;
class IQuellAppController;
class VNetwork;
}  // namespace platform
namespace services {
class IAwardsInitializer;
class PlayerAvatars;
}  // namespace services

namespace events {

/// What the game gives. The adapters live as long as the controller.
struct EventsSetup {
    std::shared_ptr<const EventsSettings> Settings;
    std::vector<std::unique_ptr<EventType>> Kinds;  // in the order in which they are asked
    std::unique_ptr<IEventsAdapterLevels> Levels;
    std::unique_ptr<IEventsAdapterUi> Ui;
};

/// Live events: hears what the server offers, and has one LiveEvent for each event that this player gets.
class EventsController final : public core::VInitializeBase, public services::IEventsCoreFacade {
public:
    using Dependencies = core::DependsOn<core::LocalStorage,
        platform::IConfigController,
        platform::IQuellAbController,
        platform::IQuellAppController,
        platform::VNetwork,
        services::IAwardsInitializer,
        services::PlayerAvatars>;

    explicit EventsController(EventsSetup setup);
    ~EventsController() override;

    /// Off also when the remote key `events_core_enabled` isn't 1.
    bool IsEnabled() const override { return _parts != nullptr; }
    const EventsSettings& Settings() const { return *_setup.Settings; }
    IEventsAdapterLevels& Levels() const { return *_setup.Levels; }
    IEventsAdapterUi& Ui() const { return *_setup.Ui; }

    /// Those that live now, kind by kind, each kind's oldest first. An event may end while somebody walks
    /// over them, so this is a copy.
    std::vector<engine::Ref<LiveEvent>> Events() const;
    /// None: it is not offered, or gone.
    LiveEvent* Find(std::uint32_t kind, std::uint32_t event) const;
    /// One has come or gone.
    engine::Event<> EventsChanged;
    /// Hidden kinds go on, but nothing of them is shown.
    bool IsHidden(const EventType& kind) const;

    // ---- For the game
    void AnyLevelStarted(const gameplay::IGameData& game) override;
    void AnyLevelCompleted(const gameplay::IGameData& game) override;
    void AnyLevelLose(const gameplay::IGameData& game) override;

    /// None: nothing is shown, and deeplinks are declined. They outlive this object, or are taken back first.
    void UseScreens(IEventScreens* screens) { _screens = screens; }
    IEventScreens* Screens() const { return _screens; }

private:
    struct Parts;

    void OnInitialize() override;

    const EventsSetup _setup;
    IEventScreens* _screens = nullptr;
    std::unique_ptr<Parts> _parts;  // from its start on, unless it is switched off
    services::Feature _game;        // the last member: it ends before what it hands over
};

}  // namespace events
