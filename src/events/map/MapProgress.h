#pragma once

#include "events/core/life/StagesProgress.h"
#include "events/map/MapRecords.h"
#include "events/map/layout/MapState.h"

#include <optional>

namespace events::map {

/// The player's progress on a map. Levels are won in their order, stage by stage.
class MapProgress final : public StagesProgress<MapSimpleEventData> {
public:
    MapProgress(LiveEvent& event, core::LocalStorage& storage);

    void ClearLevels() override { SetLevelProgress({}, 0); }
    EventPosition Position() const override;

    // These functions are in MapEvent.cpp.
    bool OpenScreen(const ScreenRequest& request) override;
    CardReport ReportOnCard() const override;

    /// The progress as the screen draws it.
    MapState State() const;
    /// The level to play next. None until there is a balance, and when all levels are won.
    std::optional<EventPlayRequest> NextLevel() const;

private:
    void FitToBalance() override;
    std::uint32_t LevelsWon() const override;
    bool IsAtStageStart() const override {
        return LevelsWon() == _balance->LevelCount(Now().CurrentStageIndex);
    }
    /// `levelId` doesn't matter, because only the next level can be played.
    void SetLevelProgress(const std::string& levelId, float progress) override;
    void WinLevel(const std::string& levelId, std::uint32_t timeSec) override;
};

}  // namespace events::map
