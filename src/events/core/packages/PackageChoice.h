#pragma once

#include "events/core/packages/EventPackages.h"

#include <functional>

namespace events {

/// Which version of each package an event uses from now on, and which it fetches for later: it goes on with
/// an older version that is there while the newer one comes.
struct PackageChoice {
    EventPackagesData Chosen;
    PackageList Left;  // no longer of use to it

    static PackageChoice Make(const EventPackagesData& stored,
        const PackageList& offered,
        const std::function<bool(const MasterConfigEventPackage&)>& isInstalled);
};

}  // namespace events
