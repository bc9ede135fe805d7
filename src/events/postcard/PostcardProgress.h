#pragma once

#include "core/storage/SavedRecord.h"
#include "events/core/life/EventProgress.h"
#include "events/core/life/StagesBalance.h"
#include "events/postcard/PostcardRecords.h"
#include "events/postcard/cards/PostcardState.h"
#include "gameplay/records/LevelData.h"

#include <optional>

namespace events {
class LiveEvent;
}

namespace events::postcard {

/// The levels of a card are won in any order. With the last of them the next card opens. What a won level
/// gives is given at once; the screen shows it later.
class PostcardProgress final : public EventProgress {
public:
    PostcardProgress(LiveEvent& event, core::LocalStorage& storage);

    engine::Result<std::uint8_t> Use(const LevelsPackage& levels, std::uint8_t segment) override;

    void OnLevel(LevelMoment moment, const EventPlayRequest& request, std::uint32_t timeSec) override;
    void ClearLevels() override;

    EventPosition Position() const override;
    EventLevelMode LevelMode() const override;
    UnseenStep Unseen() const override;
    void ApplyWatchedStep() override;
    std::optional<NextAvatar> Avatar() const override;
    std::vector<EventsReward> GiftsOfLastLevel() const override;
    std::string LevelPlace(const EventPlayRequest& request) const override;
    std::uint32_t Onboarding() const override { return _data->Onboarding; }
    void SetOnboarding(std::uint32_t steps) override;

    // ---- For the screen
    PostcardState State() const;
    /// The latest one of this run, as long as it wasn't seen.
    const std::optional<CellPlace>& JustWon() const { return _justWon; }
    bool ShowsBoards() const { return _balance && _balance->Meta.IsPreview; }
    /// None: it isn't there, or is won.
    std::optional<EventPlayRequest> Level(const CellPlace& place) const;

private:
    using Stored = PostcardLevelProgressData;

    PostcardEventProgressData& Now() { return _data->ProgressData; }
    const PostcardEventProgressData& Now() const { return _data->ProgressData; }
    const StagesBalance::Level* Planned(const CellPlace& place) const;
    std::optional<CellPlace> Find(const std::string& levelId) const;
    const Stored* Find(std::size_t card, const std::string& levelId) const;
    /// As it is stored, or as it will be.
    Stored& Entry(const CellPlace& place);
    std::uint32_t LevelsBefore(std::size_t card) const;

    void SetLevel(const std::string& levelId, float progress);
    void WinLevel(const std::string& levelId, std::uint32_t timeSec);
    /// The card is full: the next one opens, or all is won.
    void TurnStage(std::uint32_t timeSec);
    void GiveUnseen();
    void FitToBalance();

    LiveEvent& _event;
    core::SavedRecord<PostcardEventData> _data;
    std::optional<StagesBalance> _balance;
    std::optional<CellPlace> _justWon;
};

}  // namespace events::postcard
