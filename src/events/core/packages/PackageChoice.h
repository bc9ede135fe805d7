#pragma once

#include "events/core/packages/EventPackages.h"

#include <functional>

namespace events {

/// Chooses the version of each package that an event uses now, and the one that it downloads for later. An
/// older version on the disk stays in use until the newer one is downloaded.
struct PackageChoice {
    EventPackagesData Chosen;
    PackageList Left;  // versions that the event doesn't need any more

    static PackageChoice Make(const EventPackagesData& stored,
        const PackageList& offered,
        const std::function<bool(const MasterConfigEventPackage&)>& isInstalled);
};

}  // namespace events
