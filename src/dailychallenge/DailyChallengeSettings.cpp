#include "dailychallenge/DailyChallengeSettings.h"

namespace dailychallenge {

void DailyChallengeSettings::Fields(engine::Visitor& visit) {
    VISIT(Server,
        AppId,
        RequestTimeout,
        MonthsBeforeStart,
        FirstYear,
        FirstMonth,
        Days,
        ShipsLevels,
        LevelFolder,
        HasOpenFade,
        OpenFadeSeconds,
        OpenFadeEase);
}

}  // namespace dailychallenge
