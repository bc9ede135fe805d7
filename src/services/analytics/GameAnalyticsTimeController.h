#pragma once

#include "core/container/VInitializeBase.h"
#include "engine/tween/Tween.h"

namespace gameplay {
class GameSaveDataManager;
class GameTimeDataManager;
}  // namespace gameplay
namespace platform {
class IQuellAppController;
}

namespace services {

/// Counts the seconds of play since the present level began. A level that was lost, or left before the first
/// move, begins anew. Any other level goes on, also after a restart. Time outside the game doesn't count.
class GameAnalyticsTimeController final : public engine::Tracked, public core::IVUnload {
public:
    GameAnalyticsTimeController(gameplay::GameSaveDataManager& save,
        gameplay::GameTimeDataManager& time,
        platform::IQuellAppController& app);

    bool IsUnloaded() const override { return _isUnloaded; }
    void Unload() override;

private:
    void StartCounting();
    void StopCounting();

    gameplay::GameSaveDataManager& _save;
    gameplay::GameTimeDataManager& _time;
    engine::Tween _seconds;
    bool _isUnloaded = false;
};

}  // namespace services
