#include "events/postcard/PostcardProgress.h"

#include "events/postcard/PostcardAnimations.h"
#include "events/postcard/PostcardEvent.h"

#include <algorithm>
#include <cmath>

namespace events::postcard {

namespace {

std::size_t SideOf(std::size_t levels) {
    return static_cast<std::size_t>(std::sqrt(static_cast<double>(levels)));
}

/// Cards are squares of 9, 16 … 225 levels.
std::string FaultOf(const StagesBalance::Stage& stage) {
    constexpr std::size_t leastSide = 3, mostSide = 15;
    const std::size_t side = SideOf(stage.Levels.size());
    const bool isSquare = side * side == stage.Levels.size() && side >= leastSide && side <= mostSide;
    return isSquare ? "" : "wrong-levels-count";
}

}  // namespace

std::string FaultsOf(const StagesBalance& balance) {
    return balance.Faults(false, &FaultOf);
}

PostcardProgress::PostcardProgress(LiveEvent& event, core::LocalStorage& storage)
    : StagesProgress(event, storage, SaveFolder) {
    FollowPackages(event, *this);
}

// ---- The balance

/// In a running event, the number of cards must stay the same.
std::string PostcardProgress::FaultsNow(const StagesBalance& balance) const {
    const std::size_t expected = _event.State() == GeneralState::Active ? _data->StagesCount : 0;
    return expected != 0 && balance.Stages.size() != expected ? "wrong-stages-count" : "";
}

/// The new balance may have other levels on a card, or in other cells. Levels that were won stay won.
void PostcardProgress::FitToBalance() {
    PostcardEventProgressData& now = Now();
    _justWon.reset();  // its cell may have moved, or be gone
    _data->StagesCount = static_cast<std::uint32_t>(_balance->Stages.size());
    now.CurrentStageIndex = std::min(now.CurrentStageIndex, _data->StagesCount - 1);
    if (now.IsCompleted) return;
    // A begun level may now be in the cell of a won one. Of the two, the first in the list counts.
    std::ranges::stable_partition(
        now.LevelsProgress, [](const Stored& level) { return level.State == PostcardLevelState::Complete; });
    for (Stored& level : now.LevelsProgress) {
        auto place = Find(level.LevelId, level.StageIndex);
        if (!place || place->Card != level.StageIndex) {  // it isn't on its card any more
            // The new level in a cell that was won counts as won.
            place = {level.StageIndex, level.LocalLevelIndex};
            if (level.State != PostcardLevelState::Complete || !Planned(*place)) continue;
        }
        const StagesBalance::Level& planned = *Planned(*place);
        level.LevelId = planned.LevelId;
        level.LocalLevelIndex = static_cast<std::uint32_t>(place->Cell);
        level.GlobalLevelIndex = _balance->LevelCount(place->Card) + level.LocalLevelIndex;
        level.Difficulty = planned.Difficulty;
        level.BackgroundId = planned.BackgroundId;
    }
    const std::vector<StagesBalance::Level>& levels = _balance->Stages[now.CurrentStageIndex].Levels;
    now.CurrentStageCompletedCounter =
        static_cast<std::uint32_t>(std::ranges::count_if(levels, [&](const StagesBalance::Level& level) {
            const Stored* stored = Find(now.CurrentStageIndex, level.LevelId);
            return stored && stored->State == PostcardLevelState::Complete;
        }));
    now.CompletedLevelGlobalCounter =
        _balance->LevelCount(now.CurrentStageIndex) + now.CurrentStageCompletedCounter;
    now.LevelsTotalCached = _balance->LevelCount();
    if (now.CurrentStageCompletedCounter >= levels.size()) {
        TurnStage(0);
        now.HasUnwatchedStep = true;
        GiveUnseen();
    }
    _data.SaveLater();
    if (now.IsCompleted) _event.Step();
}

const StagesBalance::Level* PostcardProgress::Planned(const CellPlace& place) const {
    const bool isThere = _balance && place.Card < _balance->Stages.size() &&
                         place.Cell < _balance->Stages[place.Card].Levels.size();
    return isThere ? &_balance->Stages[place.Card].Levels[place.Cell] : nullptr;
}

std::optional<CellPlace> PostcardProgress::Find(const std::string& levelId, std::size_t card) const {
    const std::size_t cards = _balance ? _balance->Stages.size() : 0;
    for (std::size_t i = 0; i < cards; ++i) {
        const std::size_t next = (card + i) % cards;
        const auto& levels = _balance->Stages[next].Levels;
        const auto found = std::ranges::find(levels, levelId, &StagesBalance::Level::LevelId);
        if (found != levels.end()) return CellPlace{next, static_cast<std::size_t>(found - levels.begin())};
    }
    return std::nullopt;
}

// ---- How far the player is

EventPosition PostcardProgress::Position() const {
    return {.Stage = Now().CurrentStageIndex,
        .Stages = _data->StagesCount,
        .LevelsWon = Now().CompletedLevelGlobalCounter,
        .Levels = _balance ? _balance->LevelCount() : Now().LevelsTotalCached,
        .IsComplete = Now().IsCompleted};
}

const PostcardLevelProgressData* PostcardProgress::Find(std::size_t card, const std::string& levelId) const {
    const auto found = std::ranges::find_if(Now().LevelsProgress,
        [&](const Stored& level) { return level.StageIndex == card && level.LevelId == levelId; });
    return found == Now().LevelsProgress.end() ? nullptr : &*found;
}

PostcardState PostcardProgress::State() const {
    PostcardState state{.Cards = {}, .Current = Now().CurrentStageIndex};
    for (std::size_t card = 0; _balance && card < _balance->Stages.size(); ++card) {
        const bool isWon = Now().IsCompleted || card < state.Current;
        CardState& made = state.Cards.emplace_back();
        made.EventId = _event.Id();
        made.Stage = static_cast<std::uint32_t>(card);
        for (const StagesBalance::Level& level : _balance->Stages[card].Levels) {
            const Stored* stored = Find(card, level.LevelId);
            made.Cells.push_back({.State = isWon    ? PostcardLevelState::Complete
                                           : stored ? PostcardLevelState(stored->State)
                                                    : PostcardLevelState::Unlocked,
                .Progress = stored ? stored->LevelProgress : 0,
                .Difficulty = level.Difficulty,
                .BackgroundId = level.BackgroundId,
                .LevelId = level.LevelId,
                .Meta = level.Meta});
        }
    }
    state.SortCards();
    return state;
}

std::optional<EventPlayRequest> PostcardProgress::Level(const CellPlace& place) const {
    const StagesBalance::Level* level = Planned(place);
    if (!level || Now().IsCompleted) return std::nullopt;
    const Stored* stored = Find(place.Card, level->LevelId);
    if (stored && stored->State == PostcardLevelState::Complete) return std::nullopt;
    return EventPlayRequest{.LevelMode = LevelMode(),
        .LevelNum = _balance->LevelCount(place.Card) + static_cast<std::uint32_t>(place.Cell) + 1,
        .LevelId = level->LevelId,
        .Difficulty = level->Difficulty,
        .Progress = stored ? stored->LevelProgress : 0};
}

std::string PostcardProgress::LevelPlace(const EventPlayRequest& request) const {
    const auto place = Find(request.LevelId, Now().CurrentStageIndex);
    if (!place) return "0, 0";
    const std::size_t side = SideOf(_balance->Stages[place->Card].Levels.size());
    return std::to_string(place->Cell % side + 1) + ", " + std::to_string(place->Cell / side + 1);
}

// ---- Levels

PostcardLevelProgressData& PostcardProgress::Entry(const CellPlace& place) {
    const StagesBalance::Level& level = *Planned(place);
    if (const Stored* stored = Find(place.Card, level.LevelId)) return const_cast<Stored&>(*stored);
    const auto card = static_cast<std::uint32_t>(place.Card), cell = static_cast<std::uint32_t>(place.Cell);
    return Now().LevelsProgress.emplace_back(Stored{.StageIndex = card,
        .LocalLevelIndex = cell,
        .LevelId = level.LevelId,
        .Difficulty = level.Difficulty,
        .State = PostcardLevelState::Unlocked,
        .GlobalLevelIndex = _balance->LevelCount(place.Card) + cell,
        .BackgroundId = level.BackgroundId});
}

void PostcardProgress::SetLevelProgress(const std::string& levelId, float progress) {
    const auto place = Find(levelId, Now().CurrentStageIndex);
    if (!place || Now().IsCompleted) return;
    Stored& level = Entry(*place);
    const bool isNew = level.State == PostcardLevelState::Unlocked || level.LevelProgress != progress;
    if (level.State == PostcardLevelState::Complete || !isNew) return;
    level.LevelProgress = progress;
    level.State = PostcardLevelState::Played;
    _data.SaveLater();
}

void PostcardProgress::ClearLevels() {
    for (Stored& level : Now().LevelsProgress) {
        if (level.State == PostcardLevelState::Played) level.LevelProgress = 0;
    }
    if (!Now().LevelsProgress.empty()) _data.SaveLater();
}

void PostcardProgress::WinLevel(const std::string& levelId, std::uint32_t timeSec) {
    PostcardEventProgressData& now = Now();
    const auto place = Find(levelId, Now().CurrentStageIndex);
    if (now.IsCompleted || !place || place->Card != now.CurrentStageIndex) return;
    Stored& level = Entry(*place);
    if (level.State == PostcardLevelState::Complete) return;
    level.LevelProgress = 1;
    level.State = PostcardLevelState::Complete;
    const std::vector<StagesBalance::Level>& levels = _balance->Stages[now.CurrentStageIndex].Levels;
    // If several cells of the card have this level, all of them are won.
    const auto cells = std::ranges::count(levels, levelId, &StagesBalance::Level::LevelId);
    now.CurrentStageCompletedCounter += static_cast<std::uint32_t>(cells);
    now.CompletedLevelGlobalCounter += static_cast<std::uint32_t>(cells);
    _justWon = place;
    if (now.CurrentStageCompletedCounter >= levels.size()) {
        TurnStage(timeSec);
    }
    now.HasUnwatchedStep = true;
    _data.SaveLater();
    GiveUnseen();
    if (now.IsCompleted) _event.Step();
}

void PostcardProgress::TurnStage(std::uint32_t timeSec) {
    PostcardEventProgressData& now = Now();
    _event.Meta().Send("lo_stage_finish", {timeSec, now.CurrentStageIndex});
    now.IsCompleted = now.CurrentStageIndex + 1 >= _balance->Stages.size();
    if (now.IsCompleted) return;
    ++now.CurrentStageIndex;
    now.CurrentStageCompletedCounter = 0;
}

// ---- What the latest win brought

void PostcardProgress::ApplyWatchedStep() {
    _justWon.reset();
    StagesProgress::ApplyWatchedStep();
}

}  // namespace events::postcard
