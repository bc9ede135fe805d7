#pragma once

#include "banners/cards/CardRule.h"
#include "engine/data/Fields.h"
#include "gameplay/modes/GameMode.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace events {

/// What the game decides for one kind of events.
struct EventKindSettings {
    std::string Kind;                // "map"
    bool IsEnabledByDefault = true;  // while the remote switch says nothing
    bool CountsOwnLevels = true;     // among the won levels that open events
    int CardPriority = 0;            // on the win screen
    /// Which card comes after which levels; `setupMode` is an EventLevelMode. Without a rule there is none.
    std::vector<banners::CardRule> Cards = {
        {.SetupMode = 0}, {.SetupMode = 1}, {.SetupMode = 2}, {.SetupMode = 3}};
    /// Where any level of the game counts, or the points in them: those of these modes. None: of each mode.
    std::optional<std::vector<gameplay::GameMode>> AnyLevelModes, PointsModes;
    bool ReportsAnyLevels = false;  // to the log, as it hears of an event's own levels
    bool ReportsPointsLevels = false;
    std::int32_t Segment = 0;   // of the player; chooses among an event's balances
    std::uint32_t Variant = 0;  // the same, by a package's own table
    bool BeginsNothingNew = false;
    bool IsHidden = false;
    float WinDelay = 0;  // seconds before a full postcard moves

    void Fields(engine::Visitor& visit);
};

/// assets/events/settings.xml
struct EventsSettings {
    std::vector<EventKindSettings> Kinds;            // in the order in which they are asked
    std::vector<gameplay::GameMode> AccountedModes;  // won levels of these open events
    std::string ConfigUrl, NetworksUrl;
    int TimeoutConfig = 15, TimeoutPackage = 180;  // seconds
    bool ForgetsStoredOffer = false;               // at the start
    bool OpensWithFade = true;

    /// That of a kind without an entry is as the struct stands.
    const EventKindSettings& Of(std::string_view kind) const;

    void Fields(engine::Visitor& visit);
};

}  // namespace events
