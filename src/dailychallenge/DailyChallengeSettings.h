#pragma once

#include "engine/base/Curve.h"
#include "engine/base/EnumNames.h"
#include "engine/data/Fields.h"

#include <string>

namespace dailychallenge {

/// What the calendar shows on a done day.
enum class DayLook { Stars, Pictures };
engine::InCamelCase Names(DayLook);

/// Read from assets/dailychallenge/settings.xml. Without that file, the game has no daily challenge.
struct DailyChallengeSettings {
    void Fields(engine::Visitor& visit);

    std::string Server;         // the address of the content service
    int AppId = 332244;         // the game's id in the content service
    float RequestTimeout = 0;   // seconds; 0: no limit
    int MonthsBeforeStart = 3;  // the calendar begins this many months before the game's first start
    int FirstYear = 0;          // if this isn't 0, the calendar begins in this year instead
    int FirstMonth = 1;
    DayLook Days = DayLook::Stars;
    bool ShipsLevels = true;  // false: all levels are downloaded
    /// Which of several folders with packs is shipped: one below dailychallenge/packs. Empty: that folder
    /// itself.
    std::string Subfolder;
    /// A folder with levels, so that authors can try them, such as assets/dailychallenge/levels. For the 14th
    /// of August it needs the drawing 08/014.txt, or one for its weekday (see LevelsFor), or 08/14 as JSON.
    /// Empty: levels come from packs.
    std::string LevelFolder;
    bool HasOpenFade = true;  // the calendar fades in
    float OpenFadeSeconds = 0.3f;
    engine::Ease OpenFadeEase = engine::Ease::InOutQuad;
    /// For tablets: true keeps the screen from turning while the cards of a result appear, while the calendar
    /// shows what is new, and while a month is turned. A flying star always does.
    bool EnabledAutorotation = false;
    int BannerOrderPriority = 1;  // the place of the banner in the menu
    std::string ClickSoundId = "button_click";
};

}  // namespace dailychallenge
