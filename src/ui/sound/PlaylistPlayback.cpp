#include "ui/sound/PlaylistPlayback.h"

#include "engine/base/Random.h"

namespace ui {

namespace {

class DefaultPlaylistPlayback final : public IPlaylistPlayback {
public:
    explicit DefaultPlaylistPlayback(std::vector<AudioClipModel> clips) : _clips(std::move(clips)) {}
    const AudioClipModel& Next() override { return _clips[_next++ % _clips.size()]; }

private:
    std::vector<AudioClipModel> _clips;
    std::size_t _next = 0;
};

/// Every clip once, then all again in another order.
class ShufflePlaylistPlayback final : public IPlaylistPlayback {
public:
    explicit ShufflePlaylistPlayback(std::vector<AudioClipModel> clips) : _clips(std::move(clips)) {}
    const AudioClipModel& Next() override {
        if (_next == 0) Shuffle(_clips);
        const AudioClipModel& clip = _clips[_next];
        _next = (_next + 1) % _clips.size();
        return clip;
    }

private:
    std::vector<AudioClipModel> _clips;
    std::size_t _next = 0;
};

}  // namespace

std::unique_ptr<IPlaylistPlayback> MakePlayback(const MusicPlaylist& playlist) {
    if (playlist.ShuffleClips) return std::make_unique<ShufflePlaylistPlayback>(playlist.AudioClipModels);
    return std::make_unique<DefaultPlaylistPlayback>(playlist.AudioClipModels);
}

void Shuffle(std::vector<AudioClipModel>& clips) {
    for (std::size_t i = clips.size(); i-- > 1;) {
        std::swap(clips[i], clips[static_cast<std::size_t>(engine::Random().Int(0, static_cast<int>(i)))]);
    }
}

}  // namespace ui
