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

/// A service that only waits for the others.
template <class... Needs>
class Waiter : public core::Service<Needs...> {
    void Start(Needs&...) final { this->SetInitialized(); }
};

/// Starts when all services have started that the game needs before a player may enter.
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
