#pragma once

#include "gameplay/levels/CoreLevelsSequence.h"
#include "gameplay/levels/DownloadableAssetController.h"
#include "gameplay/records/LevelData.h"

#include <optional>

namespace platform {
class IConfigController;
class IQuellAppController;
}  // namespace platform

namespace gameplay {

class CoreGameGameProgress;
class GameProfileManager;
class LevelDataConfig;

/// Hands out the levels of the main sequence, and keeps the files with them up to date. Whatever a server
/// sends, the shipped levels are the last resort. Reading the files takes a few frames at start: wait for
/// `IsLevelsLoaded`. It becomes true even if there is no sound file.
class CoreLevelsWrapper final : public engine::Tracked {
public:
    /// The remote configuration must have come. All others outlive this object.
    CoreLevelsWrapper(const LevelDataConfig& config,
        IRemoteFiles* remote,
        GameProfileManager& profile,
        const CoreGameGameProgress& progress,
        const platform::IConfigController& remoteConfig,
        platform::IQuellAppController& app);
    ~CoreLevelsWrapper() override;

    bool IsLevelsLoaded() const { return !_sequenceAsset.Used().empty() && !_levelsAsset.Used().empty(); }
    int SequenceLength() const { return _played.Order.Length(); }
    /// The level that the player plays next, named by its place in the player's count. Levels that are
    /// missing or damaged are passed over.
    engine::Result<LevelData> LoadNextLevel();

private:
    void RequestServerAssets();
    void HandleFocusChanged(bool hasFocus);
    void LoadLevels();

    struct Levels {
        CoreLevelsSequence Order;
        std::optional<LevelPack> Pack;
    };
    static Levels Load(const engine::Path& order, const engine::Path& pack);

    GameProfileManager& _profile;
    const CoreGameGameProgress& _progress;
    DownloadableAssetController _sequenceAsset;
    DownloadableAssetController _levelsAsset;
    Levels _played;
    engine::Date _beforeBackgroundDateTime;
};

}  // namespace gameplay
