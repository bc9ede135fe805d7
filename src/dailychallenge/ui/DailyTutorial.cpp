#include "dailychallenge/ui/DailyTutorial.h"

#include "dailychallenge/DailyChallengeFacade.h"

namespace dailychallenge {

void DailyTutorial::RequestButtonSound() {
    DailyChallengeFacade::PlayClick();
}

}  // namespace dailychallenge
