#include "events/core/packages/PackageChoice.h"

namespace events {

PackageChoice PackageChoice::Make(const EventPackagesData& stored,
    const PackageList& offered,
    const std::function<bool(const MasterConfigEventPackage&)>& isInstalled) {
    PackageChoice choice;
    auto& [current, update] = choice.Chosen;
    for (const MasterConfigEventPackage& newest : offered) {
        if (FindPackage(current, newest.PackageType)) continue;  // the offer has two packages of this type
        const auto* used = FindPackage(stored.Current, newest.PackageType);
        const auto* waiting = FindPackage(stored.Update, newest.PackageType);
        if (waiting && *waiting != newest) {
            // The last start has installed an update, but the offer already has a newer version. The update
            // is used until the newer version is downloaded.
            const bool isBetter =
                waiting->PackageId == newest.PackageId && !(used && *used == newest && isInstalled(*used));
            if (isBetter && isInstalled(*waiting)) {
                if (used && *used != newest) choice.Left.push_back(*used);
                used = waiting;
            } else {
                choice.Left.push_back(*waiting);
            }
        }
        const bool goesOn = used && *used != newest && used->PackageId == newest.PackageId &&
                            isInstalled(*used) && !isInstalled(newest);
        if (used && *used != newest && !goesOn) choice.Left.push_back(*used);
        current.push_back(goesOn ? *used : newest);
        if (goesOn) update.push_back(newest);
    }
    return choice;
}

}  // namespace events
