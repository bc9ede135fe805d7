#pragma once

#include "core/container/VInitializeBase.h"

namespace core {
class LocalStorage;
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
class IEventsCoreFacade;
class ITournamentsFacade;
class LocalNotificationScheduler;
class RateUsController;
class RewardedFacade;
}  // namespace services

namespace shell {

/// Starts when everything has that the game needs before a player may come in.
class FeatureListener final : public core::VInitializeBase {
public:
    using Dependencies = core::DependsOn<platform::VNetwork,
        services::LocalNotificationScheduler,
        platform::IQuellZendesk,
        core::LocalStorage,
        services::IDailyChallengeFacade,
        services::ITournamentsFacade,
        services::IEventsCoreFacade,
        platform::IQuellAppController,
        services::GameModeController,
        services::RateUsController,
        services::RewardedFacade,
        services::IAwardsInitializer,
        platform::IQuellUtils>;

private:
    void OnInitialize() override { SetInitialized(); }
};

}  // namespace shell
