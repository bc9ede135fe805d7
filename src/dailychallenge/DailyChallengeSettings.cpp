#include "dailychallenge/DailyChallengeSettings.h"

namespace dailychallenge {

void DailyChallengeSettings::Fields(DailyChallengeSettings& self, engine::Visitor& visit) {
    visit("server", self.Server);
    visit("appId", self.AppId);
    visit("requestTimeout", self.RequestTimeout);
    visit("monthsBeforeStart", self.MonthsBeforeStart);
    visit("firstYear", self.FirstYear);
    visit("firstMonth", self.FirstMonth);
    visit("days", self.Days);
    visit("shipsLevels", self.ShipsLevels);
    visit("levelFolder", self.LevelFolder);
    visit("hasOpenFade", self.HasOpenFade);
    visit("openFadeSeconds", self.OpenFadeSeconds);
    visit("openFadeEase", self.OpenFadeEase);
}

}  // namespace dailychallenge
