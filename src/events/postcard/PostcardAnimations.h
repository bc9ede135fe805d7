#pragma once

#include <cstdint>

namespace engine {
class Tracked;
}
namespace events {
class EventsController;
class LiveEvent;
}  // namespace events

namespace events::postcard {

/// Animations that other builds add to postcard events. They aren't in the events' packages, but need
/// pictures from there. A build binds one as a service, under this type, before live events start.
class IPostcardAnimationsController {
public:
    virtual ~IPostcardAnimationsController() = default;

    /// Called first. `packages.Find(107, eventId)->Content().Files(…)` has the package of a later call.
    virtual void Initialize(const EventsController& packages) = 0;
    /// The event's package with pictures was checked, and is in use.
    virtual void OnResourcePackValidated(
        std::uint32_t eventId, std::uint32_t packageId, std::uint32_t packageVersion) = 0;
    /// The package isn't used any more: a newer one replaces it, it is broken, or the event has ended.
    virtual void OnResourcePackUtilized(
        std::uint32_t eventId, std::uint32_t packageId, std::uint32_t packageVersion) = 0;
};

void InitializeAnimations();
/// Tells the animations about this event's packages while `owner` exists.
void FollowPackages(const LiveEvent& event, const engine::Tracked& owner);

}  // namespace events::postcard
