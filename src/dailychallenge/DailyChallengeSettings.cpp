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
        Subfolder,
        LevelFolder,
        HasOpenFade,
        OpenFadeSeconds,
        OpenFadeEase,
        EnabledAutorotation,
        BannerOrderPriority,
        ClickSoundId);
}

}  // namespace dailychallenge
