#include "services/popups/PopUpsProvidersController.h"

#include "core/container/ProjectContext.h"
#include "services/overlay/GlobalFade.h"

namespace services {

PopUpsProvidersController::PopUpsProvidersController(PopupPlace place)
    : _turns(*core::ProjectContext::GetInstance<PopupTurns>()), _place(place) {
    _turns.Changed.Add(*this, [this] {
        // A screen that is about to close would take the popup with it. The next screen asks again.
        if (_isSubscribed && !IsScreenBeingLeft()) TryShowPopUp();
    });
}

}  // namespace services
