#pragma once

#include "events/core/life/StagesProgress.h"
#include "events/postcard/PostcardRecords.h"
#include "events/postcard/cards/PostcardState.h"

#include <optional>

namespace events::postcard {

/// The reason why this balance can't be used for postcards; empty: it can.
std::string FaultsOf(const StagesBalance& balance);

/// The player's progress on postcards. The levels of a card are won in any order. After the last one, the
/// next card opens.
class PostcardProgress final : public StagesProgress<PostcardEventData> {
public:
    PostcardProgress(LiveEvent& event, core::LocalStorage& storage);

    void ClearLevels() override;

    EventPosition Position() const override;
    void ApplyWatchedStep() override;
    std::string LevelPlace(const EventPlayRequest& request) const override;

    // These functions are in PostcardEvent.cpp.
    bool OpenScreen(const ScreenRequest& request) override;
    CardReport ReportOnCard() const override;

    // ---- For the screen
    PostcardState State() const;
    /// The level that was won last in this run. None if the screen has shown it, or the balance is newer.
    const std::optional<CellPlace>& JustWon() const { return _justWon; }
    /// The level in this cell, to be played. None if there is no such level, or if it is won.
    std::optional<EventPlayRequest> Level(const CellPlace& place) const;

private:
    using Stored = PostcardLevelProgressData;

    std::string FaultsNow(const StagesBalance& balance) const override;
    void FitToBalance() override;
    std::uint32_t LevelsWon() const override { return Now().CompletedLevelGlobalCounter; }
    bool IsAtStageStart() const override { return Now().CurrentStageCompletedCounter == 0; }
    void SetLevelProgress(const std::string& levelId, float progress) override;
    void WinLevel(const std::string& levelId, std::uint32_t timeSec) override;

    const StagesBalance::Level* Planned(const CellPlace& place) const;
    /// The place of a level. If several cards have it, `card` is searched first.
    std::optional<CellPlace> Find(const std::string& levelId, std::size_t card) const;
    const Stored* Find(std::size_t card, const std::string& levelId) const;
    /// The level's stored progress. Adds an empty one if there is none.
    Stored& Entry(const CellPlace& place);

    /// Opens the next card, because this one is full. After the last card, the event is won.
    void TurnStage(std::uint32_t timeSec);

    std::optional<CellPlace> _justWon;
};

}  // namespace events::postcard
