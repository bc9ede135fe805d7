#pragma once

#include "events/core/life/EventType.h"

namespace events::preparation {

class PreparationFiles;

/// Of its own levels.
inline constexpr gameplay::ModeFacts Mode{gameplay::GameMode{3}, "CorePreparation", "preparation", "liveops"};

/// What it is called and what its packages bring. For tools, too.
const EventTypeInfo& PreparationInfo();

/// The kind of events whose levels fill a place with things and light.
class PreparationEvent final : public EventType {
public:
    const EventTypeInfo& Info() const override { return PreparationInfo(); }
    std::unique_ptr<EventStore> OpenStore(core::LocalStorage& storage) override;
    std::unique_ptr<EventProgress> MakeProgress(LiveEvent& event, core::LocalStorage& storage) override;

private:
    std::shared_ptr<PreparationFiles> _files;  // its list and the progress of each event share them
};

}  // namespace events::preparation
