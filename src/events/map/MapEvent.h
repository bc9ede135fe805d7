#pragma once

#include "events/core/life/EventType.h"

namespace events::map {

inline constexpr const char* SaveFolder = "com.quellmoor.events.map-simple";

/// Of its own levels.
inline constexpr gameplay::ModeFacts Mode{gameplay::GameMode{5}, "CoreMapsSimple", "maps", "liveops"};

/// What it is called and what its packages bring. For tools, too.
const EventTypeInfo& MapInfo();

/// The kind of events whose levels stand along a road.
class MapEvent final : public EventType {
public:
    const EventTypeInfo& Info() const override { return MapInfo(); }
    std::unique_ptr<EventStore> OpenStore(core::LocalStorage& storage) override;
    std::unique_ptr<EventProgress> MakeProgress(LiveEvent& event, core::LocalStorage& storage) override;
};

}  // namespace events::map
