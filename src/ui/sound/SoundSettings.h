#pragma once

#include "engine/assets/Assets.h"
#include "engine/base/EnumNames.h"
#include "engine/sound/Clip.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace ui {

/// The id of a sound or a playlist: a text, or the name of an enum member.
struct SoundId {
    std::string_view Text;

    SoundId(std::string_view text) : Text(text) {}
    SoundId(const std::string& text) : Text(text) {}
    SoundId(const char* text) : Text(text) {}
    template <engine::HasNames E>
    SoundId(E member) : Text(engine::NameOf(member)) {}
};

/// One version of a sound.
struct AudioClipModel {
    engine::Lazy<engine::Clip> AudioClip;
    float MinPitch = 1, MaxPitch = 1;  // the pitch is chosen at random between the two
    float VolumeFactor = 1;
    void Fields(engine::Visitor& visit);

    float GetRandomPitchBetweenMinAndMax() const;
};

struct SoundModel {
    std::string Id;
    float MaxCountSameTime = 0;  // how often the sound may play at the same time; 0: no limit
    std::vector<AudioClipModel> AudioClipModels;  // one of these versions is chosen each time
    void Fields(engine::Visitor& visit);
};

struct MusicPlaylist {
    std::string Id;
    bool ShuffleClips = false;
    // This value isn't used: every playlist starts from its beginning. But packages may contain it.
    bool SavePositionBetweenReloads = false;
    std::vector<AudioClipModel> AudioClipModels;
    void Fields(engine::Visitor& visit);
};

/// The sounds and playlists for the ids: a file in the assets or in a package, or made by code. The game has
/// one such record, and so has each feature with its own sounds. `PlaybackController::AddSettings` adds it.
struct SoundEngineSettingsScriptable {
    std::vector<SoundModel> SoundsModels;
    std::vector<MusicPlaylist> Playlists;
    // If two settings have a sound with the same id, the sound from the settings with the higher priority is
    // used.
    std::uint8_t Priority = 127;
    void Fields(engine::Visitor& visit);
};

}  // namespace ui
