#pragma once

#include "core/container/Service.h"

namespace core {
class LocalStorage;
}
namespace events {
class EventsController;
}
namespace platform {
class IQuellAppController;
class IQuellUtils;
class IQuellZendesk;
class VNetwork;
}  // namespace platform
namespace services {
class GameModeController;
class IAwardsInitializer;
class IDailyChallengeFacade;
class ITournamentsFacade;
class LocalNotificationScheduler;
class RateUsController;
class RewardedFacade;
}  // namespace services

namespace shell {

/// A service that does nothing itself, but starts when all services in `Needs` have started.
template <class... Needs>
class Waiter : public core::Service<Needs...> {
    void Start(Needs&...) final { this->SetInitialized(); }
};

/// This service starts after all services in its list. The player can't enter the game before that.
class FeatureListener final : public Waiter<platform::VNetwork,
                                  services::LocalNotificationScheduler,
                                  platform::IQuellZendesk,
                                  core::LocalStorage,
                                  services::IDailyChallengeFacade,
                                  services::ITournamentsFacade,
                                  events::EventsController,
                                  platform::IQuellAppController,
                                  services::GameModeController,
                                  services::RateUsController,
                                  services::RewardedFacade,
                                  services::IAwardsInitializer,
                                  platform::IQuellUtils> {};

}  // namespace shell
