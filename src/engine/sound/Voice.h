#pragma once

#include "engine/assets/Assets.h"
#include "engine/scene/Component.h"
#include "engine/sound/Clip.h"

#include <cstdint>
#include <memory>

namespace engine {

/// Plays one clip at a time. Position and end follow the engine's unscaled clock, whether or not anything can
/// be heard: who waits for the end of a sound always gets it. Any number may play at once.
class Voice final : public Component {
public:
    ~Voice() override { Stop(); }  // its node may have ended before OnEnable, so without OnDisable
    void Fields(Visitor& visit);

    std::shared_ptr<const engine::Clip> Clip;  // the one to play next
    bool Loop = false;
    // These may change while it plays.
    float Pitch = 1;  // 2 is an octave higher and twice as fast
    float Volume = 1;
    bool Mute = false;
    bool Pause = false;  // silent, and its position stands still

    /// From the beginning, after so many seconds. Without a clip, or while it isn't effective, nothing plays.
    void Play(float delay = 0);
    void Stop();
    bool Playing() const { return _playing != nullptr; }  // also while the delay runs
    float Position() const;                               // seconds in the clip

    void OnDisable() override { Stop(); }

private:
    friend class SoundMixer;
    void Advance(double seconds);
    double SecondsLeft() const;  // infinite for a loop

    std::shared_ptr<const engine::Clip> _playing;
    double _place = 0;  // seconds in the clip; negative while the delay runs
    std::uint32_t _track = 0;
};

}  // namespace engine
