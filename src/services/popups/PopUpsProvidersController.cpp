#include "services/popups/PopUpsProvidersController.h"

#include "core/container/ProjectContext.h"
#include "engine/base/Services.h"
#include "services/popups/Invitations.h"
#include "services/popups/PopUpSources.h"

#include <algorithm>

namespace services {

PopUpsProvidersController::PopUpsProvidersController(PopUpPlace place) {
    auto* sources = core::ProjectContext::GetInstance<PopUpSources>();
    if (!sources) return;
    for (IPopUpSource* source : sources->InTurn()) {
        if (auto popUps = source->CreatePopUpProvider(place))
            _providers.push_back({source, std::move(popUps)});
    }
    sources->Withdrawn.Add(*this, [this](IPopUpSource& gone) {
        std::erase_if(_providers, [&](const Entry& entry) {
            if (entry.Source != &gone) return false;
            if (_isSubscribed) entry.PopUps->Unsubscribe();
            return true;
        });
    });
}

bool PopUpsProvidersController::TryShowPopUp() {
    auto& invitations = engine::Service<Invitations>();
    for (const bool isOnlyNews : {true, false}) {
        invitations.SetHeldBack(isOnlyNews);
        const auto show = [](const Entry& entry) { return entry.PopUps->TryShowPopUp(); };
        const bool isShown = std::ranges::any_of(_providers, show);
        invitations.SetHeldBack(false);
        if (isShown) return true;
    }
    return false;
}

void PopUpsProvidersController::Subscribe() {
    if (_isSubscribed) return;
    _isSubscribed = true;
    for (const Entry& entry : _providers) entry.PopUps->Subscribe();
}

void PopUpsProvidersController::Unsubscribe() {
    if (!_isSubscribed) return;
    _isSubscribed = false;
    for (const Entry& entry : _providers) entry.PopUps->Unsubscribe();
}

}  // namespace services
