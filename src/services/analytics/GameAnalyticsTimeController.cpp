#include "services/analytics/GameAnalyticsTimeController.h"

#include "engine/tween/Sequence.h"
#include "gameplay/records/GameSaveDataManager.h"
#include "platform/native/IQuellAppController.h"

namespace services {

GameAnalyticsTimeController::GameAnalyticsTimeController(gameplay::GameSaveDataManager& save,
    gameplay::GameTimeDataManager& time,
    platform::IQuellAppController& app)
    : _save(save), _time(time) {
    if (!save.HasSavedGame()) _time.SetSeconds(0);
    app.EngineFocusChanged.Add(*this, [this](bool hasFocus) {
        if (hasFocus) {
            StartCounting();
        } else {
            StopCounting();
        }
    });
    StartCounting();
}

void GameAnalyticsTimeController::StartCounting() {
    if (_isUnloaded) return;
    Kill(_seconds);
    _seconds = engine::Sequence(*this)
                   .CallAt(1, [this] { _time.SetSeconds(_time.Seconds() + 1); })
                   .Loops(-1)
                   .Unscaled();
}

void GameAnalyticsTimeController::StopCounting() {
    if (_isUnloaded) return;
    Kill(_seconds);
    if (_save.Model()) _time.Save();  // a finished level must not leave a file with its time
}

void GameAnalyticsTimeController::Unload() {
    StopCounting();
    _isUnloaded = true;
}

}  // namespace services
