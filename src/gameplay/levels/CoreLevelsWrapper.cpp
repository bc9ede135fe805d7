#include "gameplay/levels/CoreLevelsWrapper.h"

#include "engine/base/Clock.h"
#include "gameplay/ErrorAnalytics.h"
#include "gameplay/levels/CoreGameGameProgress.h"
#include "gameplay/levels/LevelDataConfig.h"
#include "gameplay/records/GameProfileManager.h"
#include "platform/config/IConfigController.h"
#include "platform/native/IQuellAppController.h"

#include <utility>

namespace gameplay {

namespace {

// After this many seconds in the background, the game asks the servers for newer level files again.
constexpr double StayInBackgroundToRequestAgain = 10;

}  // namespace

CoreLevelsWrapper::CoreLevelsWrapper(const LevelDataConfig& config,
    IRemoteFiles* remote,
    GameProfileManager& profile,
    const CoreGameGameProgress& progress,
    const platform::IConfigController& remoteConfig,
    platform::IQuellAppController& app)
    : _profile(profile), _progress(progress),
      _sequenceAsset(config.SequenceAssetName(),
          _levelsAsset,
          remoteConfig.GetConfigValue("sequence_wharf_link", config.SequenceWharfLink()),
          remote,
          &SequenceValidityCheck),
      _levelsAsset(
          config.LevelsAssetName(), _sequenceAsset, config.LevelsWharfLink(), remote, &LevelsValidityCheck) {
    _sequenceAsset.AssetUpdated.Add(*this, &CoreLevelsWrapper::LoadLevels);
    _sequenceAsset.AssetDownloadedAndCopied.Add(
        *this, [this](const std::string& resourceId) { _profile.ChangeCurrentSequenceName(resourceId); });
    _levelsAsset.AssetUpdated.Add(*this, &CoreLevelsWrapper::LoadLevels);
    RequestServerAssets();
    app.EngineFocusChanged.Add(*this, &CoreLevelsWrapper::HandleFocusChanged);
}

CoreLevelsWrapper::~CoreLevelsWrapper() = default;

void CoreLevelsWrapper::RequestServerAssets() {
    _sequenceAsset.ConfigureAsset();
    _levelsAsset.ConfigureAsset();
}

void CoreLevelsWrapper::HandleFocusChanged(bool hasFocus) {
    const engine::Date now = engine::Clock().UtcNow();
    if (!hasFocus) {
        _beforeBackgroundDateTime = now;
    } else if ((now - _beforeBackgroundDateTime).TotalSeconds() >= StayInBackgroundToRequestAgain) {
        RequestServerAssets();
    }
}

CoreLevelsWrapper::Levels CoreLevelsWrapper::Load(const engine::Path& order, const engine::Path& pack) {
    Levels levels;
    levels.Order.LoadData(order);
    const auto bytes = ReadLevelFile(pack);
    if (bytes) levels.Pack = LevelPack::Open(*bytes);
    if (levels.Pack) return levels;
    ErrorAnalytics::SendHandledException("CoreLevelsWrapper",
        platform::HandledExceptionReason::parse_error,
        pack.string(),
        bytes ? "the level pack holds no package" : bytes.Fault());
    return levels;
}

void CoreLevelsWrapper::LoadLevels() {
    if (!IsLevelsLoaded()) return;  // the level order or the level pack isn't read yet
    const auto isSound = [](Levels& levels) {
        return levels.Pack && GoTogether(levels.Order.Ids(), *levels.Pack);
    };
    Levels newest = Load(_sequenceAsset.Used(), _levelsAsset.Used());
    // The newest level order may not fit the newest level pack, though each fits another copy. A new set
    // comes as two files, and one of them may still be on its way.
    if (!isSound(newest)) {
        if (isSound(_played)) return;
        Levels shipped = Load(_sequenceAsset.Shipped(), _levelsAsset.Shipped());
        if (isSound(shipped)) newest = std::move(shipped);
    }
    if (newest.Pack || !_played.Pack) _played = std::move(newest);
}

engine::Result<LevelData> CoreLevelsWrapper::LoadNextLevel(std::uint32_t later) {
    if (!_played.Pack) return engine::Fail("[CoreLevelsWrapper] No level pack has been opened yet.");
    const std::uint32_t total = _profile.GetLevelsCompleted(GameMode::Default);
    for (const std::int32_t id : _played.Order.Upcoming(_progress.CompletedLevelsIds(), total, later)) {
        auto level = _played.Pack->Read(id);
        if (!level) continue;
        level->Id = id;
        level->Name = std::to_string(_profile.NextLevelNumber() + later);
        return level;
    }
    return engine::Fail("[CoreLevelsWrapper] Infinite loop detected while skipping levels. "
                        "All available levels might be corrupted.");
}

}  // namespace gameplay
