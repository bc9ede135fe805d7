#pragma once

#include "core/storage/SavedRecord.h"
#include "events/core/life/EventProgress.h"
#include "events/core/life/StagesBalance.h"
#include "events/map/MapRecords.h"
#include "events/map/layout/MapState.h"

#include <optional>

namespace events {
class LiveEvent;
}

namespace events::map {

/// The levels of a map are won in their order, stage by stage. What a won level gives is given at once; the
/// screen shows it later.
class MapProgress final : public EventProgress {
public:
    MapProgress(LiveEvent& event, core::LocalStorage& storage);

    engine::Result<std::uint8_t> Use(const LevelsPackage& levels, std::uint8_t segment) override;

    void OnLevel(LevelMoment moment, const EventPlayRequest& request, std::uint32_t timeSec) override;
    void ClearLevels() override { SetLevelProgress(0); }

    EventPosition Position() const override;
    UnseenStep Unseen() const override;
    void ApplyWatchedStep() override;
    std::vector<EventsReward> GiftsOfLastLevel() const override;
    std::uint32_t Onboarding() const override { return _data->Onboarding; }
    void SetOnboarding(std::uint32_t steps) override;

    /// For the screen.
    MapState State() const;
    /// None before its balance came, and once all is won.
    std::optional<EventPlayRequest> NextLevel() const;

private:
    MapSimpleEventProgressData& Now() { return _data->ProgressData; }
    const MapSimpleEventProgressData& Now() const { return _data->ProgressData; }
    std::uint32_t LevelsWon() const;
    void SetLevelProgress(float progress);
    void WinLevel(std::uint32_t timeSec);
    void FitToBalance();

    LiveEvent& _event;
    core::SavedRecord<MapSimpleEventData> _data;
    std::optional<StagesBalance> _balance;
    std::uint32_t _wonBefore;  // when the balance was used last
};

}  // namespace events::map
