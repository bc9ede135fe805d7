#pragma once

#include "events/core/api/IEventScreens.h"
#include "events/core/life/EventsAdapter.h"
#include "events/core/packages/EventPackages.h"
#include "events/core/reports/EventsCoreAnalytics.h"
#include "gameplay/modes/GameMode.h"

#include <functional>
#include <memory>
#include <set>

namespace core {
class LocalStorage;
}
namespace gameplay {
class GameProfileManager;
}
namespace platform {
class IQuellAppController;
}

namespace events {

/// What a player's events need from the game around them. EventsController fills it.
struct EventsHost {
    const EventsSettings& Settings;
    core::LocalStorage& Storage;
    platform::IQuellAppController& App;
    gameplay::GameProfileManager& Profile;
    // The game modes whose won levels count for the start conditions of events.
    std::set<gameplay::GameMode> CountedModes;

    // ---- The packages of events. These functions belong to the PackagesRegistry.
    std::function<std::unique_ptr<EventPackages>(const EventTypeInfo& kind,
        const AnalyticsEventMeta& event,
        EventPackagesData& stored,
        const PackageList& offered,
        std::function<void()> changed)>
        OpenPackages;
    std::function<void(const EventPackagesData& stored)> RemovePackages;

    EventsAdapter Game = {};
    IEventScreens* Screens = nullptr;  // none: nothing is shown
};

}  // namespace events
