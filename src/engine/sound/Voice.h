#pragma once

#include "engine/assets/Assets.h"
#include "engine/scene/Component.h"
#include "engine/sound/Clip.h"

#include <cstdint>
#include <memory>

namespace engine {

/// Plays one clip at a time. Any number of voices may play at once. Position and end follow the engine's
/// unscaled clock, even if nothing can be heard. So waiting for the end of a sound always works. On a machine
/// so slow that this clock falls behind, they follow what is heard.
class Voice final : public Component {
public:
    // Stops the clip, because `OnDisable` isn't called if the node was destroyed before `OnEnable`.
    ~Voice() override { Stop(); }
    void Fields(Visitor& visit);

    std::shared_ptr<const engine::Clip> Clip;  // the clip that `Play` starts
    bool Loop = false;
    // The fields from here on may also be changed while the clip plays.
    float Pitch = 1;  // 2 plays an octave higher and twice as fast
    float Volume = 1;
    bool Mute = false;

    /// Plays the clip from its beginning, after a delay in seconds. Does nothing without a clip, or while the
    /// voice is disabled or its node inactive.
    void Play(float delay = 0);
    void Stop();
    bool Playing() const { return _playing != nullptr; }  // true during the delay, too
    float Position() const;                               // in seconds of the clip

    void OnDisable() override { Stop(); }

private:
    friend class SoundMixer;
    void Advance(double seconds, double earliest);  // to `earliest` seconds of the clip at least
    double SecondsLeft() const;                     // infinite for a loop

    std::shared_ptr<const engine::Clip> _playing;
    double _place = 0;  // in seconds of the clip; negative during the delay
    std::uint32_t _track = 0;
};

}  // namespace engine
