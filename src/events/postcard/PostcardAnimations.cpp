#include "events/postcard/PostcardAnimations.h"

#include "core/container/ProjectContext.h"
#include "events/core/api/EventsController.h"
#include "events/core/life/LiveEvent.h"

namespace events::postcard {

namespace {

IPostcardAnimationsController* Animations() {
    return core::ProjectContext::TryGetInstance<IPostcardAnimationsController>();
}

}  // namespace

void InitializeAnimations() {
    const auto* events = core::ProjectContext::TryGetInstance<EventsController>();
    if (events && Animations()) Animations()->Initialize(*events);
}

void FollowPackages(const LiveEvent& event, const engine::Tracked& owner) {
    event.Packages().Ready.Add(owner, [&event](EventPackageType type) {
        const auto* package = FindPackage(event.Record().PackagesData.Current, type);
        if (type != EventPackageType::Resources || !package || !Animations()) return;
        Animations()->OnResourcePackValidated(event.Id(), package->PackageId, package->UpdatedAtUnix);
    });
    event.Packages().Left.Add(owner, [&event](const MasterConfigEventPackage& package) {
        if (package.PackageType != EventPackageType::Resources || !Animations()) return;
        Animations()->OnResourcePackUtilized(event.Id(), package.PackageId, package.UpdatedAtUnix);
    });
}

}  // namespace events::postcard
