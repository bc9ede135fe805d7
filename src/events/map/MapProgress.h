#pragma once

#include "events/core/life/StagesProgress.h"
#include "events/map/MapRecords.h"
#include "events/map/layout/MapState.h"

#include <optional>

namespace events::map {

/// The levels of a map are won in their order, stage by stage.
class MapProgress final : public StagesProgress<MapSimpleEventData> {
public:
    MapProgress(LiveEvent& event, core::LocalStorage& storage);

    void ClearLevels() override { SetLevelProgress({}, 0); }
    EventPosition Position() const override;

    // In MapEvent.cpp
    bool OpenScreen(const ScreenRequest& request) override;
    CardReport ReportOnCard() const override;

    /// For the screen.
    MapState State() const;
    /// None before its balance came, and once all is won.
    std::optional<EventPlayRequest> NextLevel() const;

private:
    void FitToBalance() override;
    std::uint32_t LevelsWon() const override;
    bool IsAtStageStart() const override { return Now().CurrentLevelLocalIndex == 0; }
    /// There is only one that can be played.
    void SetLevelProgress(const std::string& levelId, float progress) override;
    void WinLevel(const std::string& levelId, std::uint32_t timeSec) override;

    std::uint32_t _wonBefore;  // when the balance was used last
};

}  // namespace events::map
