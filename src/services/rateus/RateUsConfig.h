#pragma once

#include "engine/base/EnumNames.h"
#include "engine/data/Fields.h"

#include <vector>

namespace services {

/// The window that asks the player: the device's own dialog, or a window of the game. In the last two modes,
/// the first time differs from the later ones.
enum class RateUsMode {
    Native,
    CustomRate,
    FilteredRate,
    FilteredRateForFirstPlacement,   // the game's window the first time, then the device's dialog
    FilteredRateFromSecondPlacement  // the device's dialog the first time, then the game's window
};
engine::InCamelCase Names(RateUsMode);

/// The next step if the player doesn't like the game: nothing, the support desk, or a letter.
enum class RateUsNoButtonMode { Default, OpenZendesk, OpenFeedbackPopup };
engine::InCamelCase Names(RateUsNoButtonMode);

/// When the game may ask for a rating. The defaults are in assets/settings/rate_us.xml. Each value can be
/// changed by a remote key.
struct RateUsConfig {
    void Fields(engine::Visitor& visit);

    bool IsEnabled = true;
    // Numbers of won levels at which the game asks for the first time, the second time ...
    std::vector<int> Impressions;
    // After the questions of `Impressions` the game asks each time this many levels are won; 0: never again.
    int Interval = 0;

    // If the player has lost more often than this, the game doesn't ask. -1: losses don't count.
    int ActualLevelError = 0;  // lost attempts at the level that was just won
    int PrevLevelError = 0;    // lost attempts at the levels before it, together
    int PrevLevelCounted = 0;  // the number of those levels

    // The game doesn't ask for this many days after the last question, crash or hang. 0: it needn't wait.
    int DaysAfterRate = 0;
    int DaysAfterCrash = 0;
    int DaysAfterAnr = 0;  // the app hung

    RateUsMode Mode = RateUsMode::Native;
    RateUsNoButtonMode NoButtonMode = RateUsNoButtonMode::Default;
};

}  // namespace services
