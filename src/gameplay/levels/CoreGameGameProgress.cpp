#include "gameplay/levels/CoreGameGameProgress.h"

#include "core/data/ApplicationUtils.h"
#include "core/serializer/Bytes.h"
#include "core/storage/OldData.h"
#include "engine/base/Log.h"
#include "gameplay/ErrorAnalytics.h"
#include "gameplay/records/GameProfileManager.h"

#include <numeric>
#include <utility>

namespace gameplay {

namespace {

constexpr const char* ReportName = "CoreGameGameProgress";

std::vector<std::int32_t> ReadIds(std::string_view bytes) {
    if (bytes.size() % sizeof(std::int32_t) != 0) {
        engine::Log().Error("[GameProgress] File size is not aligned to int");
    }
    std::vector<std::int32_t> ids(bytes.size() / sizeof(std::int32_t));
    core::ByteReader in(bytes);
    for (std::int32_t& id : ids) id = in.Int32();
    std::erase(ids, 0);  // after a loss of power, a file may hold zeros in place of what was written
    return ids;
}

}  // namespace

CoreGameGameProgress::CoreGameGameProgress(core::LocalStorage& storage, GameProfileManager& profile)
    : _file(storage, core::ApplicationUtils::SaveDirectory(), "progress.dat", [this](auto why) {
          ErrorAnalytics::SendHandledException(ReportName,
              platform::HandledExceptionReason::write_exception,
              _file.File().string(),
              "Failed to save progress: " + std::string(engine::NameOf(why)));
      }) {
    core::OldData old(storage);
    // Older games deleted "progress.dat" before they renamed its new version. If such a game was killed in
    // between, only the new version exists.
    const auto successor = old.File(_file.File().string() + ".tmp");
    if (!Load()) {
        if (successor) _completedLevelsIds = ReadIds(*successor);
        if (_completedLevelsIds.empty()) {
            _completedLevelsIds.resize(profile.GetLevelsCompleted(GameMode::Default));
            std::iota(_completedLevelsIds.begin(), _completedLevelsIds.end(), 1);
        }
        Save();
    }
    // If the profile has a number of won levels, that number is right: older games also listed levels that
    // nobody had won.
    const auto won = static_cast<std::uint32_t>(_completedLevelsIds.size());
    if (profile.GetLevelsCompleted(GameMode::Default) == 0 && won <= GameProfileManager::MostLevels)
        profile.SetLevelsCompleted(GameMode::Default, won);
    storage.UserDataRemoved.Add(*this, [this] { _completedLevelsIds.clear(); });
}

/// Reads the list of completed levels. Returns false if its file is missing or empty, or can't be read.
bool CoreGameGameProgress::Load() {
    if (!_file.IsOnDisk()) return false;
    const auto bytes = _file.Read();
    if (bytes) {
        _completedLevelsIds = ReadIds(*bytes);
    } else {
        ErrorAnalytics::SendHandledException(ReportName,
            platform::HandledExceptionReason::invalid_value,
            _file.File().string(),
            bytes.Fault());
    }
    return !_completedLevelsIds.empty();
}

void CoreGameGameProgress::AddCompletedLevel(std::int32_t levelId) {
    std::erase(_completedLevelsIds, levelId);
    _completedLevelsIds.push_back(levelId);
    Save();
}

void CoreGameGameProgress::Save() {
    std::string bytes;
    for (const std::int32_t id : _completedLevelsIds) core::AppendNumber(bytes, id);
    _file.SaveLater(std::move(bytes));
}

}  // namespace gameplay
