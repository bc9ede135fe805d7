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

/// Gives out the levels of the main sequence and keeps their files up to date. If no file from a server can
/// be used, the shipped levels are played. The files are read during the first frames: wait for
/// `IsLevelsLoaded`, which becomes true in any case.
class CoreLevelsWrapper final : public engine::Tracked {
public:
    /// The remote configuration must be there already. All other arguments outlive this object.
    CoreLevelsWrapper(const LevelDataConfig& config,
        IRemoteFiles* remote,
        GameProfileManager& profile,
        const CoreGameGameProgress& progress,
        const platform::IConfigController& remoteConfig,
        platform::IQuellAppController& app);
    ~CoreLevelsWrapper() override;

    bool IsLevelsLoaded() const { return !_sequenceAsset.Used().empty() && !_levelsAsset.Used().empty(); }
    int SequenceLength() const { return _played.Order.Length(); }
    /// The level that the player plays next, or the one that comes so many levels later. Its name is the
    /// number that the player sees. Missing and damaged levels are skipped.
    engine::Result<LevelData> LoadNextLevel(std::uint32_t later = 0);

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
