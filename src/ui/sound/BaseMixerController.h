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

/// The options for a sound, with their default values.
struct PlayOptions {
    float FirstPlayDelaySeconds = 0;
    std::uint32_t RepeatTime = 1;  // 0: the sound repeats until it is stopped; any other value: it plays once
    /// Called once when the sound has ended by itself. If nothing could be played, it is called one frame
    /// later. After a stop it isn't called.
    std::function<void()> OnPlaySoundFinished = {};
};

/// Plays and fades all sounds, and reports when they end. When a sound ends, its fade and its callback are
/// dropped, so they can't change the next sound that the same `engine::Voice` plays. The voices are on a node
/// that exists longer than the scenes. When the game ends, the node is destroyed and all sounds stop.
class BaseMixerController final {
public:
    using Callback = std::function<void()>;

    BaseMixerController();

    /// Starts a sound. Returns whether there is anything to hear.
    bool Play(std::string_view soundId,
        const AudioClipModel& clip,
        bool muted,
        AudioCategory category,
        PlayOptions options = {},
        float fadeInDurationSeconds = 0);
    /// Reports the end of a sound that can't be heard, in the next frame.
    void Skip(Callback onPlaySoundFinished);

    void StopLast(std::string_view soundId);
    void StopAll(std::string_view soundId);
    /// Fades out all sounds with this id. The callback is called for each of them, when it has faded out or
    /// has ended by itself.
    void StopAll(std::string_view soundId, float fadeDurationSeconds, const Callback& callback = {});
    /// Stops all sounds of this category.
    void StopAll(AudioCategory category);

    int GetPlayingSounds(std::string_view soundId) const;
    /// Muted sounds and music continue silently.
    void SetCategoryMute(AudioCategory category, bool mute);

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
        Callback Finished;
        std::optional<Fade> Volume;
        std::vector<Callback> FadedOut;
    };
    using Plays = std::vector<std::shared_ptr<Playing>>;

    void Step(float dt);
    engine::Voice* TakeVoice();
    Plays Of(std::string_view soundId) const;
    bool IsUnderWay(const std::shared_ptr<Playing>& play) const;
    bool IsBusy() const;  // whether a sound is fading, or its end must still be reported
    void Stop(const std::shared_ptr<Playing>& play);
    void MoveFade(const std::shared_ptr<Playing>& play, float dt);
    static void Report(const std::vector<Callback>& callbacks);

    engine::Ref<engine::Node> _node;
    Plays _playingSounds;  // in the order of their starts
    std::vector<engine::Ref<engine::Voice>> _pool;
    std::vector<Callback> _skipped;
};

}  // namespace ui
