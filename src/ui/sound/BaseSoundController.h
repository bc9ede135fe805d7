#pragma once

#include "ui/sound/BaseMixerController.h"

namespace ui {

struct SoundModel;

/// Short sounds: which of a sound's clips is heard, and how many at once.
class BaseSoundController {
public:
    explicit BaseSoundController(BaseMixerController& mixer) : _mixer(mixer) {}

    void UpdateMute(bool mute);
    /// A sound that is over its limit, or has no clip, ends at once without being heard.
    void PlaySound(const SoundModel& sound, PlayOptions options = {});

private:
    BaseMixerController& _mixer;
    bool _mute = false;
};

}  // namespace ui
