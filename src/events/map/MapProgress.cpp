#include "events/map/MapProgress.h"

#include "events/core/levels/EventsCoreGameModeStrategy.h"
#include "events/map/MapEvent.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace events::map {

namespace {

std::vector<std::uint32_t> LevelsByStages(const StagesBalance& balance) {
    std::vector<std::uint32_t> levels;
    for (const auto& stage : balance.Stages)
        levels.push_back(static_cast<std::uint32_t>(stage.Levels.size()));
    return levels;
}

}  // namespace

MapProgress::MapProgress(LiveEvent& event, core::LocalStorage& storage)
    : StagesProgress(event, storage, SaveFolder) {}

// ---- The balance

/// A new balance may have other stages. The player keeps all levels that they have won, and all stages that
/// they have finished. If such a stage is longer now, the player skips its new levels.
void MapProgress::FitToBalance() {
    MapSimpleEventProgressData& now = Now();
    if (now.IsCompleted) return;
    const auto stages = LevelsByStages(*_balance);
    const bool hasChanged = std::exchange(now.LevelsByStages, stages) != stages;
    if (now.CurrentStageIndex >= stages.size()) now.CurrentStageIndex = 0;
    const std::uint32_t finished = _balance->LevelCount(now.CurrentStageIndex), passed = LevelsWon();
    while (now.CurrentStageIndex + 1 < stages.size() &&
           passed >= _balance->LevelCount(now.CurrentStageIndex + 1)) {
        ++now.CurrentStageIndex;
        now.CurrentLevelLocalIndex = 0;
    }
    if (LevelsWon() < passed)
        now.CurrentLevelLocalIndex = passed - _balance->LevelCount(now.CurrentStageIndex);
    now.IsCompleted = passed >= _balance->LevelCount();
    // Gives the awards of stages that have become so short that they are finished now.
    for (const StagesBalance::Award& award : _balance->Awards) {
        if (hasChanged && finished < award.Level && award.Level <= passed) {
            ClaimGifts(_event, _event.Offer().AwardOf(award.AwardValue));
        }
    }
    const auto next = NextLevel();
    // Another level may have the place of the begun one.
    if (next && next->Progress > 0 && LevelMode() == EventLevelMode::Self && !IsSaved(_event, *next))
        now.CurrentLevelProgress = 0;
    _data.SaveLater();
    if (now.IsCompleted) _event.Step();
}

// ---- How far the player is

/// Counts all levels before the next one, also those that the player has skipped.
std::uint32_t MapProgress::LevelsWon() const {
    if (!_balance) return Now().CurrentLevelGlobalIndex;
    if (Now().IsCompleted) return _balance->LevelCount();
    return std::max(_balance->LevelCount(Now().CurrentStageIndex) + Now().CurrentLevelLocalIndex,
        Now().CurrentLevelGlobalIndex);
}

EventPosition MapProgress::Position() const {
    return {.Stage = Now().CurrentStageIndex,
        .Stages = static_cast<std::uint32_t>(Now().LevelsByStages.size()),
        .LevelsWon = LevelsWon(),
        .Levels = _balance ? _balance->LevelCount() : 0,
        .IsComplete = Now().IsCompleted};
}

MapState MapProgress::State() const {
    MapState state{.LevelsByStages = LevelsByStages(*_balance),
        .LevelsWon = LevelsWon(),
        .Progress = Now().CurrentLevelProgress,
        .MedalsByLevels = {}};
    for (const auto& award : _balance->Awards) state.MedalsByLevels.push_back(award.Level - 1);
    return state;
}

std::optional<EventPlayRequest> MapProgress::NextLevel() const {
    if (!_balance || Now().IsCompleted) return std::nullopt;
    const std::uint32_t stage = Now().CurrentStageIndex;
    const auto& level = _balance->Stages.at(stage).Levels.at(LevelsWon() - _balance->LevelCount(stage));
    return EventPlayRequest{.LevelMode = LevelMode(),
        .LevelNum = LevelsWon() + 1,
        .LevelId = level.LevelId,
        .Difficulty = level.Difficulty,
        .Progress = Now().CurrentLevelProgress};
}

// ---- Levels

void MapProgress::SetLevelProgress(const std::string&, float progress) {
    if (progress == Now().CurrentLevelProgress) return;
    Now().CurrentLevelProgress = progress;
    _data.SaveLater();
}

void MapProgress::WinLevel(const std::string&, std::uint32_t timeSec) {
    MapSimpleEventProgressData& now = Now();
    if (now.IsCompleted || !_balance) return;
    now.CurrentLevelProgress = 0;
    now.HasUnwatchedStep = true;
    const bool isStageWon = LevelsWon() + 1 == _balance->LevelCount(now.CurrentStageIndex + 1);
    ++now.CurrentLevelGlobalIndex;
    if (!isStageWon) {
        ++now.CurrentLevelLocalIndex;
    } else {
        _event.Meta().Send("lo_stage_finish", {timeSec, now.CurrentStageIndex});
        now.IsCompleted = now.CurrentStageIndex + 1 == _balance->Stages.size();
        if (!now.IsCompleted) {
            ++now.CurrentStageIndex;
            now.CurrentLevelLocalIndex = 0;
        }
    }
    _data.SaveLater();
    GiveUnseen();
    if (now.IsCompleted) _event.Step();
}

}  // namespace events::map
