#pragma once

#include "engine/base/Ref.h"
#include "engine/data/Paths.h"
#include "events/core/config/EventsSettings.h"

#include <memory>

namespace core {
class LocalStorage;
}
namespace platform {
class IQuellAppController;
class VNetwork;
}  // namespace platform

namespace events {

/// All packages on the disk, and the one place that fetches them. Two events that want one file get one
/// download.
class PackagesRegistry final : public engine::Tracked {
public:
    /// Updates that the last run fetched take their places now.
    PackagesRegistry(
        const EventsSettings& settings, platform::VNetwork& network, platform::IQuellAppController& app);
    ~PackagesRegistry() override;

private:
    friend class EventPackages;
    struct Parts;
    std::unique_ptr<Parts> _parts;
};

}  // namespace events
