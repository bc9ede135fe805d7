#pragma once

#include "engine/base/Ref.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Node;
class Voice;
}  // namespace engine

namespace ui {

struct AudioClipModel;

enum class AudioCategory : std::uint8_t { Sound, Music };

/// How a sound is to be played; what is left out has these values.
struct PlayOptions {
    float FirstPlayDelaySeconds = 0;
    std::uint32_t RepeatTime = 1;  // 0: over and over, until it is stopped; every other value: once
    /// Runs once when the sound has ended by itself, or a frame after the call when nothing could be played.
    /// Not after a stop.
    std::function<void()> OnPlaySoundFinished = {};
};

/// Everything that is heard: which plays are under way, their fades and their ends. All that belongs to a
/// play ends with it, so nothing of an ended one reaches the next one on the same voice.
/// The voices live on a node that outlasts the scenes. When the game ends and it goes, all is quiet.
class BaseMixerController final {
public:
    using Callback = std::function<void()>;

    BaseMixerController();

    /// Whether there is anything to hear.
    bool Play(std::string_view soundId,
        const AudioClipModel& clip,
        bool muted,
        AudioCategory category,
        PlayOptions options = {},
        float fadeInDurationSeconds = 0);
    /// For a request that can't be heard: its end is reported all the same, in the next frame.
    void Skip(Callback onPlaySoundFinished);

    void StopLast(std::string_view soundId);
    void StopAll(std::string_view soundId);
    /// Fades out. The callback runs for each play that ends so, or by itself while it fades.
    void StopAll(std::string_view soundId, float fadeDurationSeconds, const Callback& callback = {});
    /// Every id that has a play of that category.
    void StopAll(AudioCategory category);

    int GetPlayingSounds(std::string_view soundId) const;
    /// Muted sounds run on unheard. Music stands still, and fades in again where it was.
    void SetCategoryMute(AudioCategory category, bool mute, float fadeInDurationSeconds = 0);

private:
    struct Fade {
        float From, To;
        float Duration;
        bool EndsPlay = false;
        float Elapsed = 0;
    };
    struct Playing {
        std::string SoundId;
        AudioCategory Category;
        engine::Ref<engine::Voice> Voice;
        float VolumeFactor = 1;
        Callback Finished;
        std::optional<Fade> Volume;
        std::vector<Callback> FadedOut;
    };
    using Plays = std::vector<std::shared_ptr<Playing>>;

    void Step(float dt);
    engine::Voice* TakeVoice();
    Plays Of(std::string_view soundId) const;
    bool IsUnderWay(const std::shared_ptr<Playing>& play) const;
    bool IsBusy() const;  // something fades, or has ended and must be told
    void Stop(const std::shared_ptr<Playing>& play);
    static void Mute(const Playing& play, bool mute);
    static void StartFadeIn(Playing& play, float seconds);
    void MoveFade(const std::shared_ptr<Playing>& play, float dt);
    static void Report(const std::vector<Callback>& callbacks);

    engine::Ref<engine::Node> _node;
    Plays _playingSounds;  // in the order of their starts
    std::vector<engine::Ref<engine::Voice>> _pool;
    std::vector<Callback> _skipped;
};

}  // namespace ui
