#pragma once

#include "engine/base/Ref.h"
#include "engine/sound/Mix.h"

#include <memory>
#include <span>
#include <vector>

namespace engine {

class Speakers;
class Voice;

/// Moves all voices with the frames. Sound stands still while the app is in the background.
class SoundMixer final : public Tracked {
public:
    SoundMixer();
    ~SoundMixer() override;

    /// Makes it heard. Only a game with a window does this; tests and headless runs never touch a device.
    void OpenSpeakers();

    /// What the last frame sounded like (its last second at most): pairs of left and right from -1 to 1,
    /// `Mix::Rate` of them a second. Empty while speakers take the sound.
    std::span<const float> LastMix() const { return _lastMix; }

    /// For voices only.
    void Start(Voice& voice);
    void End(Voice& voice);

private:
    void Step();
    double RestsFor() const;

    Mix _mix;
    std::vector<Ref<Voice>> _voices;  // those that play
    bool _isPaused = false;
    std::vector<float> _lastMix;
    double _lastTime = 0;                 // of the unscaled clock
    double _rest = 0;                     // the part of a sample that the last frame had left
    std::unique_ptr<Speakers> _speakers;  // gone before the mix
};

SoundMixer& Mixer();

/// Teaches the engine clips and voices. The engine calls it.
void StartSound();

}  // namespace engine
