#include "services/popups/PopUpsProvidersController.h"

#include "core/container/ProjectContext.h"
#include "services/scenes/GlobalFade.h"

namespace services {

PopUpsProvidersController::PopUpsProvidersController(PopupPlace place)
    : _turns(*core::ProjectContext::GetInstance<PopupTurns>()), _place(place) {
    _turns.Changed.Add(*this, [this] {
        // A screen that is being left would take the popup along, unseen. The next one asks again.
        if (_isSubscribed && !IsScreenBeingLeft()) TryShowPopUp();
    });
}

}  // namespace services
