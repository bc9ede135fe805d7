#include "events/map/MapProgress.h"

#include "events/map/MapEvent.h"

#include <algorithm>

namespace events::map {

MapProgress::MapProgress(LiveEvent& event, core::LocalStorage& storage)
    : StagesProgress(event, storage, SaveFolder), _wonBefore(Now().CurrentLevelGlobalIndex) {}

// ---- The balance

/// A new balance may have other stages. The player keeps all levels that they have won in the present stage.
void MapProgress::FitToBalance() {
    MapSimpleEventProgressData& now = Now();
    if (now.IsCompleted) return;
    const auto stages = static_cast<std::uint32_t>(_balance->Stages.size());
    if (now.CurrentStageIndex >= stages) {
        now.CurrentStageIndex = 0;
        now.CurrentLevelLocalIndex = std::max(now.CurrentLevelLocalIndex, now.CurrentLevelGlobalIndex);
    }
    now.LevelsByStages.clear();
    for (const auto& stage : _balance->Stages) {
        const auto count = static_cast<std::uint32_t>(stage.Levels.size());
        const bool isCurrent = now.LevelsByStages.size() == now.CurrentStageIndex;
        now.LevelsByStages.push_back(count);
        if (!isCurrent || now.LevelsByStages.size() == stages || now.CurrentLevelLocalIndex < count) continue;
        ++now.CurrentStageIndex;
        now.CurrentLevelLocalIndex -= count;
    }
    const std::uint32_t levels = _balance->LevelCount();
    if (now.CurrentLevelLocalIndex >= now.LevelsByStages[now.CurrentStageIndex] ||
        now.CurrentLevelGlobalIndex >= levels) {
        now.IsCompleted = true;
        now.CurrentStageIndex = stages - 1;
        now.CurrentLevelLocalIndex = now.LevelsByStages.back() - 1;
        now.CurrentLevelGlobalIndex = levels - 1;
    }
    // Gives the awards that the new balance has for levels that were won before.
    for (const StagesBalance::Award& award : _balance->Awards) {
        if (_wonBefore < award.Level && award.Level <= LevelsWon()) {
            ClaimGifts(_event, _event.Offer().AwardOf(award.AwardValue));
        }
    }
    _wonBefore = now.CurrentLevelGlobalIndex;
    _data.SaveLater();
    if (now.IsCompleted) _event.Step();
}

// ---- How far the player is

/// Counts all levels of a completed event. The stored index may be that of the last level, or one higher.
std::uint32_t MapProgress::LevelsWon() const {
    return Now().IsCompleted && _balance ? _balance->LevelCount() : Now().CurrentLevelGlobalIndex;
}

EventPosition MapProgress::Position() const {
    return {.Stage = Now().CurrentStageIndex,
        .Stages = static_cast<std::uint32_t>(Now().LevelsByStages.size()),
        .LevelsWon = LevelsWon(),
        .Levels = _balance ? _balance->LevelCount() : 0,
        .IsComplete = Now().IsCompleted};
}

MapState MapProgress::State() const {
    MapState state{.LevelsByStages = {},
        .LevelsWon = LevelsWon(),
        .Progress = Now().CurrentLevelProgress,
        .MedalsByLevels = {}};
    for (const auto& stage : _balance->Stages) {
        state.LevelsByStages.push_back(static_cast<std::uint32_t>(stage.Levels.size()));
    }
    for (const auto& award : _balance->Awards) state.MedalsByLevels.push_back(award.Level - 1);
    return state;
}

std::optional<EventPlayRequest> MapProgress::NextLevel() const {
    if (!_balance || Now().IsCompleted) return std::nullopt;
    const auto& level = _balance->Stages.at(Now().CurrentStageIndex).Levels.at(Now().CurrentLevelLocalIndex);
    return EventPlayRequest{.LevelMode = LevelMode(),
        .LevelNum = Now().CurrentLevelGlobalIndex + 1,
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
    ++now.CurrentLevelGlobalIndex;
    if (now.CurrentLevelLocalIndex + 1 < _balance->Stages[now.CurrentStageIndex].Levels.size()) {
        ++now.CurrentLevelLocalIndex;
    } else {
        _event.Meta().Send("lo_stage_finish", {timeSec, now.CurrentStageIndex});
        now.IsCompleted = now.CurrentStageIndex + 1 == _balance->Stages.size();
        if (!now.IsCompleted) {
            ++now.CurrentStageIndex;
            now.CurrentLevelLocalIndex = 0;
        }
    }
    _wonBefore = now.CurrentLevelGlobalIndex;
    _data.SaveLater();
    GiveUnseen();
    if (now.IsCompleted) _event.Step();
}

}  // namespace events::map
