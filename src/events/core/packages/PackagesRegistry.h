#pragma once

#include "engine/base/Ref.h"
#include "engine/data/Paths.h"
#include "events/core/config/EventsSettings.h"
#include "events/core/packages/EventPackages.h"

#include <functional>
#include <memory>

namespace core {
class LocalStorage;
}
namespace platform {
class IQuellAppController;
class VNetwork;
}  // namespace platform

namespace events {

struct AnalyticsEventMeta;
struct EventTypeInfo;

/// All packages on the disk, and the one place that fetches them. Two events that want one file get one
/// download.
class PackagesRegistry final : public engine::Tracked {
public:
    /// Updates that the last run fetched take their places now.
    PackagesRegistry(
        const EventsSettings& settings, platform::VNetwork& network, platform::IQuellAppController& app);
    ~PackagesRegistry() override;

    /// Those of one event. `Current` and `Update` are chosen anew from what is stored and what is offered;
    /// `changed` saves them.
    std::unique_ptr<EventPackages> Open(const EventTypeInfo& kind,
        const AnalyticsEventMeta& event,
        EventPackagesData& stored,
        const PackageList& offered,
        std::function<void()> changed);
    /// They belong to an event that ended in an earlier run: what no other event uses goes.
    void Remove(const EventPackagesData& stored);

private:
    struct Parts;
    /// From the end of this frame on.
    void Follow(const PackageList& left);
    std::unique_ptr<Parts> _parts;
};

}  // namespace events
