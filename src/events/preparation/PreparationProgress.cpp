#include "events/preparation/PreparationProgress.h"

#include "engine/base/Format.h"
#include "events/core/life/EventGifts.h"
#include "events/core/life/EventTime.h"
#include "events/core/life/EventsAdapter.h"
#include "events/core/life/LiveEvent.h"
#include "events/core/reports/EventReports.h"
#include "events/preparation/points/BoardMessage.h"

#include <algorithm>

namespace events::preparation {

PreparationProgress::PreparationProgress(LiveEvent& event, PreparationFiles& files)
    : EventProgress(event), _all(files), _files(files.Of(event.Id())) {
    TakeOldMode();
    event.Packages().Ready.Add(*this, &PreparationProgress::OnPackageReady);
    const auto stored = core::WriteRecord(*_files.Config);
    const auto offered = core::WriteRecord(EventConfigData{event.Offer()});
    if (stored && offered && *stored == *offered) return;
    _files.Config->Config = event.Offer();
    _files.Config.SaveLater();
}

// ---- The balance

std::optional<std::uint8_t> PreparationProgress::Use(const LevelsPackage& levels, std::uint8_t segment) {
    EventPersistantData& data = *_files.Event;
    if (!IsWin()) data.VariantIndex = _event.Game().GetActiveVariant(_event.Info().Id, _event.Settings());
    const auto report = [&](const std::string& object, const char* reason, const std::string& message) {
        const auto* package = FindPackage(_event.Offer().Packages, EventPackageType::Levels);
        _event.Meta().Failures().Report(engine::Format("package_{0}_{1}",
                                            static_cast<std::uint32_t>(EventPackageType::Levels),
                                            package ? package->PackageId : 0),
            reason,
            object,
            engine::Format("event_id: {0}{1}", _event.Id(), message));
    };
    auto balance = Balance::Read(levels,
        {.Variant = data.VariantIndex,
            .Segment = segment,
            .StoredMode = [&](std::uint32_t index) -> std::optional<LevelsMode> {
                const EventVariantPersistantData& stored = data.Of(index);
                const bool isRunning = _event.State() != GeneralState::Idle;
                return isRunning && stored.IsLevelsModeSet ? std::optional(stored.LevelsMode) : std::nullopt;
            }},
        report);
    if (!balance) return std::nullopt;
    _balance = std::move(*balance);
    UseBalance();
    return segment;  // for reports also if the package has only the balance for all players
}

bool PreparationProgress::HasNewVariant() const {
    const std::uint32_t active = _event.Game().GetActiveVariant(_event.Info().Id, _event.Settings());
    return !IsWin() && active != _files.Event->VariantIndex;
}

void PreparationProgress::UseBalance() {
    _files.Event->BalanceIndex = _balance->Index;
    if (_event.State() == GeneralState::Idle || !Now().IsLevelsModeSet) {
        Now().LevelsMode = _balance->Event.LevelsMode;
        Now().IsLevelsModeSet = true;
    }
    _steps = _balance->Segment.FieldSteps(Now().LevelsMode);
    TakeOldProgress();
    FitToBalance();
}

/// Older games kept the mode of the levels in the record of the packages.
void PreparationProgress::TakeOldMode() {
    EventPackagesPersistantData& packages = *_files.Packages;
    if ((packages.Flags & EventPackagesPersistantData::IsLevelsModeMigrated) != 0) return;
    if ((packages.Flags & EventPackagesPersistantData::IsBalanceSet) != 0) {
        _files.Event->LevelsMode = packages.Balance.LevelsMode;
        _files.Event->IsLevelsModeSet = true;
        _files.Event.SaveLater();
    }
    packages.Flags |= EventPackagesPersistantData::IsLevelsModeMigrated;
    _files.Packages.SaveLater();
}

/// Stores whether the event has its own colors for the action sheet, because other builds read this flag.
void PreparationProgress::OnPackageReady(EventPackageType type) {
    constexpr std::uint64_t flag = EventPackagesPersistantData::NeedCustomActionSheet;
    const std::uint64_t flags = _files.Packages->Flags;
    const bool isOn = _event.Content().IsOn(_event.Info().OwnActionSheet);
    if (type != EventPackageType::Resources || isOn == ((flags & flag) != 0)) return;
    _files.Packages->Flags = flags ^ flag;
    _files.Packages.SaveLater();
}

/// Takes over the progress of older games. They stored the id of a level in the plain balance, not its index.
void PreparationProgress::TakeOldProgress() {
    EventPersistantData& data = *_files.Event;
    if (data.BalanceIndex != 0) return;
    if (data.EventProgress == EventPersistantData::NotConverted) {
        // If the balance doesn't have this level any more, the event begins again, because its place is
        // unknown.
        const std::int32_t index = _balance->Segment.IndexOf(data.CurrentLevelId);
        data.EventProgress = std::max(index, 0);
        if (index < 0) data.CurrentLevelProgress = 0;
    }
    if (data.LastAwardedEventProgress == -1)
        data.LastAwardedEventProgress = _balance->Segment.IndexOf(data.LastAwardedLevelId);
}

/// The new balance may have more or fewer steps than the old one. The number of won levels stays.
void PreparationProgress::FitToBalance() {
    EventVariantPersistantData& now = Now();
    const std::int32_t last = _steps.back().To;
    const bool isPastAll = now.EventProgress > last;
    now.EventProgress = std::clamp(now.EventProgress, 0, last);
    now.LastAwardedEventProgress = std::min(now.LastAwardedEventProgress, last);
    now.LastAwardedOnWidgetEventProgress = std::min(now.LastAwardedOnWidgetEventProgress, last + 1);
    const std::string level = LevelIdAt(now.EventProgress);
    if (level != now.CurrentLevelId) now.CurrentLevelProgress = 0;
    now.CurrentLevelId = level;
    _files.Event.SaveLater();
    if (isPastAll) AddProgress(1);
}

// ---- Levels and points

void PreparationProgress::OnLevel(
    LevelMoment moment, const EventPlayRequest& request, std::uint32_t /*timeSec*/) {
    if (moment == LevelMoment::Moved) SetLevelProgress(request.Progress);
    if (moment == LevelMoment::Lost) SetLevelProgress(0);
    if (moment == LevelMoment::Won && LevelMode() == EventLevelMode::Self) AddProgress(1);
}

/// In events that count levels of the game, or the points in them, these levels belong to the player's first
/// steps, too.
void PreparationProgress::OnAnyLevel(LevelMoment moment, const AnyLevel& level) {
    const EventLevelMode counts = LevelMode();
    if (counts == EventLevelMode::Self) return;
    Report(moment, level);
    if (moment == LevelMoment::Started) _event.FirstSteps().LevelStarted();
    if (moment != LevelMoment::Won) return;
    _event.FirstSteps().LevelFinished();
    if (counts == EventLevelMode::Any) AddProgress(1);
}

/// Sends analytics about levels of the game, if the settings say so.
void PreparationProgress::Report(LevelMoment moment, const AnyLevel& level) const {
    const bool countsPoints = LevelMode() == EventLevelMode::ScorePoints;
    const EventKindSettings& settings = _event.Settings();
    if (!(countsPoints ? settings.ReportsPointsLevels : settings.ReportsAnyLevels)) return;

    const auto* passed = std::any_cast<EventPreparationLevelAdditionalData>(&level.Data);
    const auto told =
        passed ? *passed : EventPreparationLevelAdditionalData{level.TimeSec, level.Boosters, level.Score};
    EventPlayRequest request{.LevelId = level.Id, .Difficulty = static_cast<std::uint32_t>(level.Difficulty)};
    request.Boosters = told.Boosters;
    if (!countsPoints) request.LevelNum = static_cast<std::uint32_t>(Now().EventProgress) + 1;
    platform::EventParams more;
    if (countsPoints && moment != LevelMoment::Started) more = {{"score_earned", told.Score}};
    const std::uint32_t stage = StageInReports(countsPoints ? LevelMoment::Moved : moment);
    ReportLevel(_event, moment, request, stage, told.TimeSec, more);
}

void PreparationProgress::OnPoints(const AnyLevel& level, std::uint32_t points) {
    if (LevelMode() != EventLevelMode::ScorePoints) return;
    AddProgress(points);
    if (!level.IsSolved) TellOfGifts();
}

void PreparationProgress::AddProgress(std::int64_t added) {
    if (IsWin() || _steps.empty()) return;
    EventVariantPersistantData& now = Now();
    const std::int32_t last = _steps.back().To;
    const std::int64_t to = now.EventProgress + added;
    for (std::size_t i = 0; i < _steps.size(); ++i) {
        if (_steps[i].To < now.EventProgress || _steps[i].To >= to) continue;
        _event.Meta().Send(
            "lo_stage_finish", {SecondsSince(_event.StartDate()), i + 1}, {{"level_num", _steps[i].To + 1}});
    }
    now.EventProgress = static_cast<std::int32_t>(std::min<std::int64_t>(to, last));
    now.CurrentLevelId = LevelIdAt(now.EventProgress);
    now.CurrentLevelProgress = to > last ? 1.0f : 0.0f;
    if (to > last) _files.Event->Set(PreparationEventFlag::IsWin);
    _files.Event->Set(PreparationEventFlag::IsNewOnCard);
    _files.Event.SaveLater();
    if (to > last) Win();
}

/// Gives the player the award of the event's offer. If there are several, the one with the smallest `Value`.
void PreparationProgress::Win() {
    const auto& awards = _event.Offer().Awards;
    const auto first = std::ranges::min_element(awards, {}, &MasterConfigEventAward::Value);
    if (first != awards.end()) ClaimGifts(_event, first->AwardId);
    _event.Step();
}

void PreparationProgress::SetLevelProgress(float progress) {
    progress = std::clamp(progress, 0.0f, 1.0f);
    if (progress == Now().CurrentLevelProgress || IsWin()) return;
    Now().CurrentLevelProgress = progress;
    _files.Event.SaveLater();
}

// ---- How far the player is

std::uint32_t PreparationProgress::StageAt(std::int32_t progress) const {
    const auto step =
        std::ranges::find_if(_steps, [&](const FieldStep& each) { return each.To >= progress; });
    return static_cast<std::uint32_t>(step - _steps.begin());
}

std::string PreparationProgress::LevelIdAt(std::int32_t progress) const {
    if (!_balance || Now().LevelsMode != LevelsMode::Default) return {};
    const auto& levels = _balance->Segment.Levels;
    const auto index = static_cast<std::size_t>(progress);
    return index < levels.size() ? levels[index].LevelId : "";
}

EventPosition PreparationProgress::Position() const {
    const auto won = static_cast<std::uint32_t>(std::max(Now().EventProgress, 0)) + (IsWin() ? 1 : 0);
    if (_steps.empty()) return {.LevelsWon = won, .IsComplete = IsWin()};
    const auto stages = static_cast<std::uint32_t>(_steps.size());
    return {.Stage = std::min(StageAt(Now().EventProgress), stages - 1),
        .Stages = stages,
        .LevelsWon = won,
        .Levels = static_cast<std::uint32_t>(_steps.back().To) + 1,
        .IsComplete = IsWin()};
}

EventLevelMode PreparationProgress::LevelMode() const {
    switch (Now().LevelsMode) {
    case LevelsMode::AnyLevel:
        return EventLevelMode::Any;
    case LevelsMode::ScorePoints:
        return EventLevelMode::ScorePoints;
    default:
        return EventLevelMode::Self;
    }
}

platform::EventParams PreparationProgress::Additions() const {
    if (!Now().IsLevelsModeSet) return {};
    return {{"lo_progress_source", engine::NameOf<LevelsMode>(Now().LevelsMode)}};
}

platform::EventParams PreparationProgress::AdditionsAtEnd() const {
    platform::EventParams additions = Additions();
    const bool countsPoints = Now().LevelsMode == LevelsMode::ScorePoints;
    if (!additions.empty()) additions.emplace_back("score_earned", countsPoints ? Position().LevelsWon : 0u);
    return additions;
}

bool PreparationProgress::StaysWhenWon() const {
    return _balance && _balance->Event.FinishEventMode == FinishEventMode::ByTime;
}

void PreparationProgress::SetOnboarding(std::uint32_t steps) {
    _files.Event->OnboardingValue = steps;
    _files.Event.SaveLater();
}

// ---- For the screen

FieldState PreparationProgress::State() const {
    FieldState state{.StartItems = {},
        .Steps = _steps,
        .Progress = Now().EventProgress,
        .LastAwarded = Now().LastAwardedEventProgress,
        .IsWin = IsWin()};
    if (_balance) state.StartItems = _balance->Segment.StartItems(Now().LevelsMode);
    // The place of a winner stays complete, even if a newer balance has more levels.
    if (IsWin() && !_steps.empty()) {
        const std::int32_t last = _steps.back().To;
        if (state.LastAwarded == state.Progress) state.LastAwarded = last;  // the player has seen it complete
        state.Progress = last;
    }
    return state;
}

std::optional<EventPlayRequest> PreparationProgress::NextLevel() const {
    if (!_balance || IsWin()) return std::nullopt;
    EventPlayRequest request{.LevelMode = LevelMode()};
    if (request.LevelMode != EventLevelMode::ScorePoints)
        request.LevelNum = static_cast<std::uint32_t>(Now().EventProgress) + 1;
    if (request.LevelMode != EventLevelMode::Self) return request;
    const LevelBalance& level = _balance->Segment.Levels.at(Now().EventProgress);
    request.LevelId = level.LevelId;
    request.Difficulty = level.Difficulty;
    request.Progress = Now().CurrentLevelProgress;
    return request;
}

void PreparationProgress::StepShown(std::int32_t lastAwarded) {
    if (Now().LastAwardedEventProgress >= lastAwarded) return;
    Now().LastAwardedEventProgress = lastAwarded;
    GiftKnown(lastAwarded);
}

void PreparationProgress::PlayPressed() {
    if (std::exchange(_all.Common->IsPlayButtonPressed, true)) return;
    _all.Common.SaveLater();
}

// ---- For the card after a level

CardNumbers PreparationProgress::OnCard() const {
    return IsNewOnCard() ? CardNumbers::Moving(State(), Now().LastAwardedOnWidgetEventProgress)
                         : CardNumbers::Still(State());
}

/// Notes that the player knows of the gift for the step that ends at this progress. Cards and messages don't
/// tell of it any more.
void PreparationProgress::GiftKnown(std::int32_t to) {
    std::int32_t& told = Now().LastAwardedOnWidgetEventProgress;
    told = std::max(told, to + 1);
    if (Now().EventProgress == to + 1) _files.Event->Set(PreparationEventFlag::IsNewOnCard, false);
    _files.Event.SaveLater();
}

void PreparationProgress::ShownOnCard() {
    Now().LastAwardedOnWidgetEventProgress = Now().EventProgress;
    _files.Event->Set(PreparationEventFlag::IsNewOnCard, false);
    if (IsWin()) _files.Event->Set(PreparationEventFlag::IsWinShownOnCard);
    _files.Event.SaveLater();
    _event.Note(EventFlag::ProgressCardShown);
}

/// Shows a message over the board for a step that was finished in this level. The card after the level
/// doesn't show this step again. Further steps are told after later arrows, one by one, so that none is lost
/// if the player leaves the level. If the event's pictures are missing, all steps are told later.
void PreparationProgress::TellOfGifts() {
    const auto look = _event.Content().Get<FieldLook>("screen");
    if (!look || _isTelling || !MayShowCard()) return;
    const FieldState state = State();
    const auto step = FirstPassedStep(state, Now().LastAwardedOnWidgetEventProgress);
    if (!step) return;
    if (step->NextTarget == 0) _files.Event->Set(PreparationEventFlag::IsWinShownOnCard);
    GiftKnown(step->To);
    _event.Note(EventFlag::ProgressCardShown);
    _isTelling = true;
    TellOnBoard(_event, *look, *step, static_cast<int>(state.Steps.size()), engine::Guard(*this, [this] {
        _isTelling = false;
    }));
}

}  // namespace events::preparation
