#include "services/modes/IGameModeController.h"

#include "core/container/ProjectContext.h"

namespace services {

IGameModeController& Modes() {
    return *core::ProjectContext::GetInstance<IGameModeController>();
}

}  // namespace services
