#include "gameplay/levels/CoreGameGameProgress.h"

#include "core/data/ApplicationUtils.h"
#include "core/serializer/Bytes.h"
#include "engine/base/Log.h"
#include "engine/run/Tasks.h"
#include "gameplay/ErrorAnalytics.h"
#include "gameplay/records/GameProfileManager.h"
#include "gameplay/records/UserDataRemoval.h"

#include <algorithm>
#include <numeric>
#include <optional>

namespace gameplay {

namespace {

constexpr const char* source = "CoreGameGameProgress";
constexpr std::uint32_t mostLevels = 100'000;  // a profile that counts more is damaged

engine::Path FilePath() {
    return core::ApplicationUtils::SaveDirectory() / "progress.dat";
}

/// None when there is no file that can be read.
std::optional<std::vector<std::int32_t>> LoadLevelsProgress() {
    if (!engine::Files().Exists(FilePath())) return std::nullopt;
    const auto file = engine::Files().Read(FilePath());
    if (!file) {
        ErrorAnalytics::SendHandledException(
            source, platform::HandledExceptionReason::invalid_value, FilePath().string(), file.Fault());
        return std::nullopt;
    }
    if (file->size() % sizeof(std::int32_t) != 0) {
        engine::Log().Error("[GameProgress] File size is not aligned to int");
    }
    std::vector<std::int32_t> ids(file->size() / sizeof(std::int32_t));
    core::ByteReader in(*file);
    for (std::int32_t& id : ids) id = in.Int32();
    return ids;
}

}  // namespace

CoreGameGameProgress::CoreGameGameProgress(const GameProfileManager& profile) {
    if (auto ids = LoadLevelsProgress()) {
        _completedLevelsIds = std::move(*ids);
    } else {
        _completedLevelsIds.resize(std::min(profile.GetLevelsCompleted(GameMode::Default), mostLevels));
        std::iota(_completedLevelsIds.begin(), _completedLevelsIds.end(), 1);
        Save();
    }
    WhenUserDataIsRemoved(*this, [this] {
        _completedLevelsIds.clear();
        Save();
    });
}

void CoreGameGameProgress::AddCompletedLevel(std::int32_t levelId) {
    std::erase(_completedLevelsIds, levelId);
    _completedLevelsIds.push_back(levelId);
    Save();
}

void CoreGameGameProgress::Save() const {
    std::string bytes;
    for (const std::int32_t id : _completedLevelsIds) core::AppendNumber(bytes, id);
    const engine::Path file = FilePath();
    engine::Tasks().Queue(file.string()).Run([file, bytes = std::move(bytes)] {
        const auto written = engine::Files().Write(file, bytes);
        if (written) return;
        ErrorAnalytics::SendHandledException(source,
            platform::HandledExceptionReason::write_exception,
            file.string(),
            "Failed to save progress: " + written.Fault());
    });
}

}  // namespace gameplay
