#pragma once

#include "engine/assets/Assets.h"
#include "engine/base/EnumNames.h"
#include "engine/sound/Clip.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace ui {

/// What a sound or a playlist is called: a text, or an enum's member by its name.
struct SoundId {
    std::string_view Text;

    SoundId(std::string_view text) : Text(text) {}
    SoundId(const std::string& text) : Text(text) {}
    SoundId(const char* text) : Text(text) {}
    template <engine::HasNames E>
    SoundId(E member) : Text(engine::NameOf(member)) {}
};

/// One way in which a sound can be heard.
struct AudioClipModel {
    engine::Lazy<engine::Clip> AudioClip;
    float MinPitch = 1, MaxPitch = 1;  // each play takes one between them
    float VolumeFactor = 1;
    void Fields(engine::Visitor& visit);

    float GetRandomPitchBetweenMinAndMax() const;
};

struct SoundModel {
    std::string Id;
    float MaxCountSameTime = 0;                   // 0: as many as wanted
    std::vector<AudioClipModel> AudioClipModels;  // each play takes one of them
    void Fields(engine::Visitor& visit);
};

struct MusicPlaylist {
    std::string Id;
    bool ShuffleClips = false;
    bool SavePositionBetweenReloads = false;  // kept for packages that carry it; every playlist starts anew
    std::vector<AudioClipModel> AudioClipModels;
    void Fields(engine::Visitor& visit);
};

/// What sound ids mean: a file in the assets or a package, or made in code. The game has one, and so has
/// each feature with sounds of its own. `PlaybackController::AddSettings` puts it to use.
struct SoundEngineSettingsScriptable {
    std::vector<SoundModel> SoundsModels;
    std::vector<MusicPlaylist> Playlists;
    std::uint8_t Priority = 127;  // of two settings with the same id the higher one counts
    void Fields(engine::Visitor& visit);
};

}  // namespace ui
