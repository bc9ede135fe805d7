#pragma once

#include "events/core/life/EventType.h"

namespace events::postcard {

inline constexpr const char* SaveFolder = "com.quellmoor.events.postcard";

/// Of its own levels.
inline constexpr gameplay::ModeFacts Mode{gameplay::GameMode{4}, "CorePostcards", "postcards", "liveops"};

const EventTypeInfo& PostcardInfo();

/// The kind of events whose levels uncover pictures.
class PostcardEvent final : public EventType {
public:
    const EventTypeInfo& Info() const override { return PostcardInfo(); }
    std::unique_ptr<EventStore> OpenStore(core::LocalStorage& storage) override;
    std::unique_ptr<EventProgress> MakeProgress(LiveEvent& event, core::LocalStorage& storage) override;
};

}  // namespace events::postcard
