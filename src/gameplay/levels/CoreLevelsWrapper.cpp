#include "gameplay/levels/CoreLevelsWrapper.h"

#include "core/serializer/Records.h"
#include "engine/base/Clock.h"
#include "gameplay/ErrorAnalytics.h"
#include "gameplay/board/ReleaseRules.h"
#include "gameplay/levels/CoreGameGameProgress.h"
#include "gameplay/levels/LevelDataConfig.h"
#include "gameplay/records/GameProfileManager.h"
#include "platform/config/IConfigController.h"
#include "platform/native/IQuellAppController.h"
#include "platform/packed/RpkPackageParsers.h"

#include <utility>

namespace gameplay {

namespace {

constexpr double stayInBackgroundToRequestAgain = 10;  // seconds

}  // namespace

CoreLevelsWrapper::CoreLevelsWrapper(const LevelDataConfig& config,
    IRemoteFiles* remote,
    GameProfileManager& profile,
    const CoreGameGameProgress& progress,
    const platform::IConfigController& remoteConfig,
    platform::IQuellAppController& app)
    : _profile(profile), _progress(progress),
      _sequenceAsset(config.SequenceAssetName(),
          remoteConfig.GetConfigValue("sequence_wharf_link", config.SequenceWharfLink()),
          remote,
          &SequenceValidityCheck),
      _levelsAsset(config.LevelsAssetName(), config.LevelsWharfLink(), remote, &LevelsValidityCheck) {
    _sequenceAsset.AssetUpdated.Add(
        *this, [this](bool, const engine::Path& file) { _sequence.LoadData(file); });
    _sequenceAsset.AssetDownloadedAndCopied.Add(
        *this, [this](const std::string& resourceId) { _profile.ChangeCurrentSequenceName(resourceId); });
    _levelsAsset.AssetUpdated.Add(
        *this, [this](bool, const engine::Path& file) { OnLevelsAssetLoaded(file); });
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
    } else if ((now - _beforeBackgroundDateTime).TotalSeconds() >= stayInBackgroundToRequestAgain) {
        RequestServerAssets();
    }
}

void CoreLevelsWrapper::OnLevelsAssetLoaded(const engine::Path& file) {
    _isLevelsLoaded = true;
    const auto pack = engine::Files().Read(file);
    auto parser = std::make_unique<platform::QuickRpkPackageParser>();
    if (pack && parser->Initialize(std::string(PackageIn(*pack)))) {
        _levelsParser = std::move(parser);
        return;
    }
    ErrorAnalytics::SendHandledException("CoreLevelsWrapper",
        platform::HandledExceptionReason::parse_error,
        file.string(),
        pack ? "the level pack holds no package" : pack.Fault());
}

engine::Result<LevelData> CoreLevelsWrapper::ReadLevel(std::int32_t id) const {
    const auto bytes = _levelsParser->ResourceBytes(std::to_string(id));
    if (!bytes) return engine::Fail("missing");
    auto level = core::ReadRecord<LevelData>(*bytes);
    if (!level) return engine::Fail(level.Fault().Reason);
    if (ReleaseRules(*level).IsEmpty()) return engine::Fail("nothing to play");
    return std::move(*level);
}

engine::Result<LevelData> CoreLevelsWrapper::LoadNextLevel() {
    if (!_levelsParser) return engine::Fail("[CoreLevelsWrapper] No level pack has been opened yet.");
    const std::uint32_t total = _profile.GetLevelsCompleted(GameMode::Default);
    std::set<std::int32_t> ignored;
    while (true) {
        const std::int32_t id = _sequence.GetNextLevelId(_progress.CompletedLevelsIds(), total, ignored);
        if (!ignored.insert(id).second) {
            return engine::Fail("[CoreLevelsWrapper] Infinite loop detected while skipping levels. "
                                "All available levels might be corrupted.");
        }
        auto level = ReadLevel(id);
        if (!level) continue;
        level->Id = id;
        level->Name = std::to_string(_profile.NextLevelNumber());
        return level;
    }
}

}  // namespace gameplay
