#pragma once

#include "ui/sound/SoundSettings.h"

#include <memory>
#include <utility>
#include <vector>

namespace ui {

/// Gives a playlist's clips one after another, without end.
class IPlaylistPlayback {
public:
    virtual ~IPlaylistPlayback() = default;
    virtual const AudioClipModel& Next() = 0;
};

/// In the order of the list, or shuffled. The list must have clips.
std::unique_ptr<IPlaylistPlayback> MakePlayback(const MusicPlaylist& playlist);

/// A random order in which nothing stays in its place (Sattolo's).
void Shuffle(std::vector<AudioClipModel>& clips);

}  // namespace ui
