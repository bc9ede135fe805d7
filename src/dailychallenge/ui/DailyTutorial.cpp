#include "dailychallenge/ui/DailyTutorial.h"

#include "ui/sound/PlaybackController.h"

namespace dailychallenge {

void DailyTutorial::RequestButtonSound() {
    ui::Playback().PlaySound(ui::SoundType::button_click);
}

}  // namespace dailychallenge
