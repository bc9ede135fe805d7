#include "services/popups/Invitations.h"

#include "core/container/ProjectContext.h"
#include "platform/native/IQuellAppController.h"

namespace services {

namespace {

int PresentSession() {
    const auto* app = core::ProjectContext::GetInstance<platform::IQuellAppController>();
    return app ? app->SessionNumber() : 0;
}

}  // namespace

bool Invitations::MayCome() const {
    return !_areHeldBack && _session != PresentSession();
}

void Invitations::PopUpCame() {
    _session = PresentSession();
}

}  // namespace services
