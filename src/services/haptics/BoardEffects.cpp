#include "services/haptics/BoardEffects.h"

#include "services/haptics/HapticController.h"
#include "services/sound/SoundManager.h"

namespace services {

void BoardEffects::Play(gameplay::BoardSound sound) {
    using enum gameplay::BoardSound;
    switch (sound) {
    case ArrowClick:
        return _sounds.PlayArrowClick();
    case ArrowWrong:
        return _sounds.PlayArrowWrong();
    case GridToggle:
        return _sounds.PlayGridToggle();
    case Hint:
        return _sounds.PlayHintUsed();
    case Win:
        return _sounds.PlayWin();
    }
}

void BoardEffects::Play(gameplay::BoardHaptic haptic) {
    switch (haptic) {
    case gameplay::BoardHaptic::ArrowClick:
        return _haptics.PlayArrowClick();
    case gameplay::BoardHaptic::Failure:
        return _haptics.Play(engine::HapticPattern::Failure);
    }
}

}  // namespace services
