#include "gameplay/records/GameSaveDataManager.h"

#include "core/data/ApplicationUtils.h"
#include "gameplay/ErrorAnalytics.h"
#include "gameplay/board/ReleaseRules.h"

#include <algorithm>
#include <utility>

namespace gameplay {

namespace {

void ReportFault(const core::SavedRecordFault& fault) {
    using enum core::SavedRecordFault::Kind;
    // The storage has already reported all faults, except damaged copies and records that can't be stored.
    if (fault.What != BadCopy && fault.What != NotStorable) return;
    ErrorAnalytics::SendHandledException("GenericBinaryDataWrapper`1",  // how analytics call saved records
        fault.What == BadCopy ? platform::HandledExceptionReason::read_exception
                              : platform::HandledExceptionReason::write_exception,
        fault.File.stem().string(),
        fault.Why);
}

}  // namespace

GameSaveDataManager::GameSaveDataManager(const std::string& key, core::LocalStorage& storage)
    : _save(storage, core::ApplicationUtils::SaveDirectory(), key, {.Report = &ReportFault}) {}

GameTimeDataManager::GameTimeDataManager(const std::string& key, core::LocalStorage& storage)
    : _time(storage, core::ApplicationUtils::SaveDirectory(), key, {.Report = &ReportFault}) {}

bool GameSaveDataManager::HasSavedGame() const {
    // Of a damaged save, perhaps no arrow can be placed.
    if (_save->LivesRemaining == 0 || !_save->Model || ReleaseRules(*_save->Model).IsEmpty()) return false;
    return _save->Moves != 0 || std::ranges::any_of(_save->Model->Arrows, [](const ArrowData& arrow) {
        return arrow.State != ArrowState::Default;
    });
}

void GameSaveDataManager::Init(std::string levelId, LevelData model, std::uint8_t livesRemaining) {
    GameSaveData& save = *_save;
    save.LevelId = std::move(levelId);
    save.Moves = 0;
    save.Model = std::move(model);
    save.LivesRemaining = livesRemaining;
    save.SecondChancesSeen = 0;
    _save.SaveLater();
}

void GameSaveDataManager::WrongMove() {
    GameSaveData& save = *_save;
    if (save.LivesRemaining == 0) return;
    --save.LivesRemaining;
    ++save.LivesLost;
    LivesRemainingChanged.Raise();
    _save.SaveLater();
}

void GameSaveDataManager::SecondChanceUsed(std::uint8_t lives) {
    _save->LivesRemaining = std::max(_save->LivesRemaining, lives);
    LivesRemainingChanged.Raise();
    _save.SaveLater();
}

}  // namespace gameplay
