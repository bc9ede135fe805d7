#pragma once

#include <cstdint>
#include <map>
#include <string>

namespace chance {

/// What the player has earned or chosen, by name: "levels Default", "hints", "medal 20260816".
using Possessions = std::map<std::string, long>;

/// The player's things now. Empty while services still start.
Possessions WhatThePlayerHas();

/// Whether things with this name may become fewer or vanish without a fault: hints are spent, and settings
/// are switched.
bool MayShrink(const std::string& name);

/// Whether things with this name may become more between two runs.
bool MayGrow(const std::string& name);

/// Whether things with this name are known only after servers or packages have answered.
bool ComesLater(const std::string& name);

/// A live event in which the player has won levels.
struct PlayedEvent {
    long Won = 0, Levels = 0;   // the won levels and all levels
    std::uint32_t Edition = 0;  // changes with the levels
    std::int64_t End = 0;       // the earliest time of its end; 0: it has ended
    bool operator==(const PlayedEvent&) const = default;
};
using PlayedEvents = std::map<std::string, PlayedEvent>;  // by name: "event map 101"
PlayedEvents EventsOfThePlayer();
/// Whether the game lacks this event, though its kind is switched on.
bool IsMissing(const std::string& event);

}  // namespace chance
