#pragma once

#include "engine/base/Ref.h"
#include "events/core/config/EventsSettings.h"
#include "events/core/packages/EventPackages.h"

#include <functional>
#include <memory>

namespace platform {
class IQuellAppController;
class VNetwork;
}  // namespace platform

namespace events {

struct AnalyticsEventMeta;
struct EventTypeInfo;

/// All packages on the disk and all downloads. If two events need the same file, it is downloaded once.
class PackagesRegistry final : public engine::Tracked {
public:
    /// Installs the updates that the last run downloaded.
    PackagesRegistry(
        const EventsSettings& settings, platform::VNetwork& network, platform::IQuellAppController& app);
    ~PackagesRegistry() override;

    /// Makes the packages of one event. Chooses `Current` and `Update` from what is stored and what is
    /// offered, and calls `changed` to save them.
    std::unique_ptr<EventPackages> Open(const EventTypeInfo& kind,
        const AnalyticsEventMeta& event,
        EventPackagesData& stored,
        const PackageList& offered,
        std::function<void()> changed);
    /// Deletes the packages of an event that ended in an earlier run, unless another event uses them.
    void Remove(const EventPackagesData& stored);

private:
    struct Parts;
    /// At the end of this frame, starts and stops downloads, and deletes files that no event needs.
    void Follow(const PackageList& left);
    std::unique_ptr<Parts> _parts;
};

}  // namespace events
