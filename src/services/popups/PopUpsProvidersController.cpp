#include "services/popups/PopUpsProvidersController.h"

#include "core/container/ProjectContext.h"
#include "services/features/IDailyChallengeFacade.h"
#include "services/features/IEventsCoreFacade.h"
#include "services/features/ITournamentsFacade.h"

#include <algorithm>

namespace services {

PopUpsProvidersController::PopUpsProvidersController(PopUpPlace place) {
    const auto add = [&](IPopUpSource* feature) {
        auto provider = feature ? feature->CreatePopUpProvider(place) : nullptr;
        if (provider) _providers.push_back(std::move(provider));
    };
    add(core::ProjectContext::GetInstance<IDailyChallengeFacade>());
    add(core::ProjectContext::GetInstance<ITournamentsFacade>());
    add(core::ProjectContext::GetInstance<IEventsCoreFacade>());
}

bool PopUpsProvidersController::TryShowPopUp() {
    return std::ranges::any_of(_providers, [](const auto& provider) { return provider->TryShowPopUp(); });
}

void PopUpsProvidersController::Subscribe() {
    if (_isSubscribed) return;
    _isSubscribed = true;
    for (const auto& provider : _providers) provider->Subscribe();
}

void PopUpsProvidersController::Unsubscribe() {
    if (!_isSubscribed) return;
    _isSubscribed = false;
    for (const auto& provider : _providers) provider->Unsubscribe();
}

}  // namespace services
