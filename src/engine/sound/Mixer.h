#pragma once

#include "engine/base/Ref.h"
#include "engine/sound/Mix.h"

#include <memory>
#include <span>
#include <vector>

namespace engine {

class Speakers;
class Voice;

/// Plays all voices, and moves them on in each frame of the game. Sounds stop while the app is in the
/// background.
class SoundMixer final : public Tracked {
public:
    SoundMixer();
    ~SoundMixer() override;

    /// Sends the sound to the audio device. Only a game with a window does this, never tests and headless
    /// runs.
    void OpenSpeakers();

    /// The sound of the game's last frame, but at most one second of it: pairs of left and right samples from
    /// -1 to 1, at `Mix::Rate` per second. Empty if it went to the audio device.
    std::span<const float> LastMix() const { return _lastMix; }

    /// Add and remove a voice that plays. Only `Voice` calls these.
    void Start(Voice& voice);
    void End(Voice& voice);

private:
    void Step();
    double RestsFor() const;

    Mix _mix;
    std::vector<Ref<Voice>> _voices;  // all that play
    bool _isPaused = false;
    std::vector<float> _lastMix;
    double _lastTime = 0;                 // the unscaled time of the game's last frame
    double _lastRealTime = 0;             // the real time of that frame
    double _rest = 0;                     // the part of a sound sample that didn't fit into that frame
    std::unique_ptr<Speakers> _speakers;  // declared last, because it must be destroyed before the mix
};

SoundMixer& Mixer();

/// Adds clips and voices. Called once at the start.
void StartSound();

}  // namespace engine
