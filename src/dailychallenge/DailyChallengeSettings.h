#pragma once

#include "engine/base/Curve.h"
#include "engine/base/EnumNames.h"
#include "engine/data/Fields.h"

#include <array>
#include <string>

namespace dailychallenge {

/// How a done day looks in the calendar.
enum class DayLook { Stars, Pictures };
engine::InCamelCase Names(DayLook);

/// assets/dailychallenge/settings.xml. A game without that file hasn't got the feature.
struct DailyChallengeSettings {
    void Fields(engine::Visitor& visit);

    std::string Server;         // the content service
    int AppId = 332244;         // how that service knows the game
    float RequestTimeout = 0;   // seconds; 0 is none
    int MonthsBeforeStart = 3;  // the calendar begins so long before the first start …
    int FirstYear = 0;          // … or at this month, if it is named
    int FirstMonth = 1;
    DayLook Days = DayLook::Stars;
    bool ShipsLevels = true;  // off: all come from the service
    /// Authors try their levels from here, such as from assets/dailychallenge/levels: the 14th of August is
    /// the drawing 08/014.txt, or else that of its weekday (LevelsFor), or 08/14 as JSON. Empty: from the
    /// packs.
    std::string LevelFolder;
    bool HasOpenFade = true;  // the calendar opens from a plain screen
    float OpenFadeSeconds = 0.3f;
    engine::Ease OpenFadeEase = engine::Ease::InOutQuad;
};

}  // namespace dailychallenge
