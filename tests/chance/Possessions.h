#pragma once

#include <map>
#include <string>

namespace chance {

/// What the player has earned or chosen, by name: "levels Default", "hints", "medal 20260816".
using Possessions = std::map<std::string, long>;

/// The player's things now. Empty while services still start.
Possessions WhatThePlayerHas();

/// Whether things with this name may become fewer or vanish without a fault: hints are spent, settings are
/// switched, events end.
bool MayShrink(const std::string& name);

/// Whether things with this name may become more between two runs.
bool MayGrow(const std::string& name);

/// Whether things with this name are known only after servers or packages have answered.
bool ComesLater(const std::string& name);

/// The live events in which the player has won levels, as "event map 101". The number of all levels in it
/// is "size of event map 101", the edition of its levels "edition of event map 101", the earliest time of its
/// end "end of event map 101", or 0 if it has ended.
Possessions EventsOfThePlayer();
bool IsOfEvent(const std::string& name);
/// Whether the game lacks this event, though its kind is switched on.
bool IsMissing(const std::string& event);

std::string ToText(const Possessions& things);
Possessions FromText(const char* text);

}  // namespace chance
