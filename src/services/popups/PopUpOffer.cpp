#include "services/popups/PopUpOffer.h"

#include "services/overlay/GlobalFade.h"

namespace services {

void PopUpOffer::Subscribe() {
    _news.Add(*this, [this] {
        // The screen would take the popup along, unseen. The next one asks again.
        if (!IsScreenBeingLeft()) _show();
    });
}

}  // namespace services
