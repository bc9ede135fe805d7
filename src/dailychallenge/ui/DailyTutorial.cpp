#include "dailychallenge/ui/DailyTutorial.h"

#include "core/container/ProjectContext.h"
#include "services/sound/SoundManager.h"

namespace dailychallenge {

void DailyTutorial::RequestButtonSound() {
    core::ProjectContext::GetInstance<services::SoundManager>()->PlayButtonClick();
}

}  // namespace dailychallenge
