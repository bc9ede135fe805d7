#pragma once

#include "events/core/life/StagesProgress.h"
#include "events/postcard/PostcardRecords.h"
#include "events/postcard/cards/PostcardState.h"
#include "gameplay/records/LevelData.h"

#include <optional>

namespace events::postcard {

/// Why a balance can't serve postcards; empty: it can.
std::string FaultsOf(const StagesBalance& balance);

/// The levels of a card are won in any order. With the last of them the next card opens.
class PostcardProgress final : public StagesProgress<PostcardEventData> {
public:
    PostcardProgress(LiveEvent& event, core::LocalStorage& storage);

    void ClearLevels() override;

    EventPosition Position() const override;
    void ApplyWatchedStep() override;
    std::string LevelPlace(const EventPlayRequest& request) const override;

    // In PostcardEvent.cpp
    bool OpenScreen(const ScreenRequest& request) override;
    CardReport ReportOnCard() const override;

    // ---- For the screen
    PostcardState State() const;
    /// The latest one of this run, as long as it wasn't seen.
    const std::optional<CellPlace>& JustWon() const { return _justWon; }
    bool ShowsBoards() const { return _balance && _balance->Meta.IsPreview; }
    /// None: it isn't there, or is won.
    std::optional<EventPlayRequest> Level(const CellPlace& place) const;
    /// Its picture; none: neither that, or it can't be read.
    std::optional<gameplay::LevelData> Board(const CellPlace& place) const;

private:
    using Stored = PostcardLevelProgressData;

    std::string FaultsNow(const StagesBalance& balance) const override;
    void FitToBalance() override;
    std::uint32_t LevelsWon() const override { return Now().CompletedLevelGlobalCounter; }
    bool IsAtStageStart() const override { return Now().CurrentStageCompletedCounter == 0; }
    void SetLevelProgress(const std::string& levelId, float progress) override;
    void WinLevel(const std::string& levelId, std::uint32_t timeSec) override;

    const StagesBalance::Level* Planned(const CellPlace& place) const;
    /// Where a level stands. Several cards may have the same one; `card` comes first then.
    std::optional<CellPlace> Find(const std::string& levelId, std::size_t card) const;
    const Stored* Find(std::size_t card, const std::string& levelId) const;
    /// As it is stored, or as it will be.
    Stored& Entry(const CellPlace& place);
    std::uint32_t LevelsBefore(std::size_t card) const;

    /// The card is full: the next one opens, or all is won.
    void TurnStage(std::uint32_t timeSec);

    std::optional<CellPlace> _justWon;
};

}  // namespace events::postcard
