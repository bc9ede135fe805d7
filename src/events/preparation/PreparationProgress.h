#pragma once

#include "events/core/life/EventProgress.h"
#include "events/preparation/points/CardNumbers.h"
#include "events/preparation/records/PreparationFiles.h"

#include <optional>

namespace events::preparation {

/// What a game may pass as further data with a won or lost level that counts for these events. Reports then
/// have these values instead of those that the game has measured itself.
struct EventPreparationLevelAdditionalData {
    std::uint32_t TimeSec = 0;
    gameplay::UsedBoosters Boosters = {};
    std::uint32_t Score = 0;
};

/// Won levels or points bring the event's next step nearer. The last step wins the event and its award.
class PreparationProgress final : public EventProgress {
public:
    PreparationProgress(LiveEvent& event, PreparationFiles& files);

    std::optional<std::uint8_t> Use(const LevelsPackage& levels, std::uint8_t segment) override;
    bool HasNewVariant() const override;

    void OnLevel(LevelMoment moment, const EventPlayRequest& request, std::uint32_t timeSec) override;
    void OnAnyLevel(LevelMoment moment, const AnyLevel& level) override;
    void OnPoints(const AnyLevel& level, std::uint32_t points) override;
    void ClearLevels() override { SetLevelProgress(0); }

    EventPosition Position() const override;
    EventLevelMode LevelMode() const override;
    /// The number of the step in reports, from 0. A won level belongs to the step of the next level, and all
    /// that follows the event's win to the end of the last step.
    std::uint32_t StageInReports(LevelMoment moment) const override {
        return StageAt(Now().EventProgress + (moment == LevelMoment::Won || IsWin() ? 1 : 0));
    }
    platform::EventParams Additions() const override;
    platform::EventParams AdditionsAtEnd() const override;
    bool StaysWhenWon() const override;
    std::uint32_t Onboarding() const override { return _files.Event->OnboardingValue; }
    void SetOnboarding(std::uint32_t steps) override;

    // These functions are in PreparationEvent.cpp.
    bool OpenScreen(const ScreenRequest& request) override;
    bool MayShowCard() const override;
    std::optional<banners::WidgetData> MakeProgressCard(std::function<void()> open) override;
    CardReport ReportOnCard() const override;

    // ---- For the screen
    FieldState State() const;
    /// The ids of things and lights that the event's balance names, but the field doesn't have; empty: it has
    /// all. Balance and field are in different packages.
    std::string FaultsWith(const FieldLook& field) const {
        return _balance ? _balance->Segment.FaultsWith(field) : "";
    }
    std::optional<EventPlayRequest> NextLevel() const;
    /// Stores that the field has shown the step that ends at this progress.
    void StepShown(std::int32_t lastAwarded);
    /// True if the player has no progress, and has never tapped Play in an event of this kind.
    bool PointsAtPlay() const { return !_all.Common->IsPlayButtonPressed && Now().EventProgress == 0; }
    void PlayPressed();

    // ---- For the card after a level
    CardNumbers OnCard() const;
    bool IsNewOnCard() const { return _files.Event->Has(PreparationEventFlag::IsNewOnCard); }
    void ShownOnCard();

private:
    EventVariantPersistantData& Now() { return _files.Event->Of(_files.Event->BalanceIndex); }
    const EventVariantPersistantData& Now() const { return const_cast<PreparationProgress*>(this)->Now(); }
    bool IsWin() const { return _files.Event->Has(PreparationEventFlag::IsWin); }
    void TakeOldMode();
    void OnPackageReady(EventPackageType type);
    void UseBalance();
    void TakeOldProgress();
    void FitToBalance();
    void AddProgress(std::int64_t added);
    void Win();
    void Report(LevelMoment moment, const AnyLevel& level) const;
    void TellOfGifts();
    void GiftKnown(std::int32_t to);
    void SetLevelProgress(float progress);
    std::uint32_t StageAt(std::int32_t progress) const;
    std::string LevelIdAt(std::int32_t progress) const;

    PreparationFiles& _all;
    PreparationFiles::OfEvent& _files;
    std::optional<Balance> _balance;
    std::vector<FieldStep> _steps;
    bool _isTelling = false;  // a message about a finished step is over the board
};

}  // namespace events::preparation
