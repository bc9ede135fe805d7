#pragma once

#include "engine/base/EnumNames.h"
#include "engine/data/Fields.h"

#include <vector>

namespace services {

/// What asks the player: the device's own dialog, or a window of the game. The last two take turns with the
/// device's dialog.
enum class RateUsMode {
    Native,
    CustomRate,
    FilteredRate,
    FilteredRateForFirstPlacement,   // the first time
    FilteredRateFromSecondPlacement  // from the second time on
};
engine::InCamelCase Names(RateUsMode);

/// What follows when the player doesn't like the game: nothing, the support desk, or a letter.
enum class RateUsNoButtonMode { Default, OpenZendesk, OpenFeedbackPopup };
engine::InCamelCase Names(RateUsNoButtonMode);

/// When the game may ask for a rating. The defaults stand in assets/settings/rate_us.xml; each value can be
/// changed from afar by its key.
struct RateUsConfig {
    void Fields(engine::Visitor& visit);

    bool IsEnabled = true;
    std::vector<int> Impressions;  // how many levels are won when it asks for the first time, the second ...
    int Interval = 0;              // then again after so many more; 0: never

    // How many lost tries it takes to spoil the mood; -1: none do.
    int ActualLevelError = 0;  // more than these in the level just won
    int PrevLevelError = 0;    // more than these in the levels before it together
    int PrevLevelCounted = 0;  // how many those are

    // Days without a question; 0: none.
    int DaysAfterRate = 0;
    int DaysAfterCrash = 0;
    int DaysAfterAnr = 0;  // the app hung

    RateUsMode Mode = RateUsMode::Native;
    RateUsNoButtonMode NoButtonMode = RateUsNoButtonMode::Default;
};

}  // namespace services
