#include "services/popups/PopUpOffer.h"

#include "services/overlay/GlobalFade.h"
#include "services/overlay/InputLocker.h"

namespace services {

void PopUpOffer::Subscribe() {
    _news.Add(*this, [this] {
        // A screen that is being left would take the popup along unseen. The next one asks again.
        if (!InputLocker::IsLocked() && !GlobalFade::IsCovering()) _show();
    });
}

}  // namespace services
