#pragma once

#include "engine/data/Fields.h"

#include <vector>

namespace services {

/// When the game may ask for a rating. The defaults stand in assets/settings/rate_us.xml; each value can be
/// changed from afar by its key.
struct RateUsConfig {
    static void Fields(RateUsConfig& self, engine::Visitor& visit);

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
};

}  // namespace services
