#pragma once

#include "gameplay/records/LevelData.h"

namespace tools {

/// How a level goes for people with eyes and fingers. Measures counts what there is to search; this tells
/// what they get wrong. The longer a way is, the more easily it is misread, and the closer the lines, the
/// more often a finger lands on the next one.
struct Outlook {
    double Looks = 0;     // at heads, until the field is empty
    double Mistakes = 0;  // blocked arrows that were taken for free ones
    double Chance = 0;    // of a first try that isn't lost
    double Slips = 0;     // share of tries that fingers alone lose on the usual phone, though no eye erred
    double Lures = 0;     // arrows that look free at some time, and aren't
};

/// Both for levels that can be finished.
Outlook WatchPeoplePlay(const gameplay::LevelData& level);
double LostBySlips(const gameplay::LevelData& level);  // Outlook::Slips alone: quick

}  // namespace tools
