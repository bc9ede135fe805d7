#pragma once

#include "banners/cards/CardRule.h"
#include "engine/data/Fields.h"
#include "gameplay/modes/GameMode.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace events {

/// The game's settings for one kind of events.
struct EventKindSettings {
    std::string Kind;                // the name of this kind of events, such as "map"
    bool IsEnabledByDefault = true;  // used if no remote setting turns the kind on or off
    bool CountsOwnLevels = true;  // won levels of this kind's events count for the start conditions of events
    int CardPriority = 0;         // sorts this kind's card among the cards after a level
    /// The levels after which a card appears; `setupMode` is an EventLevelMode. Without a rule there is no
    /// card.
    std::vector<banners::CardRule> Cards = {
        {.SetupMode = 0}, {.SetupMode = 1}, {.SetupMode = 2}, {.SetupMode = 3}};
    /// `AnyLevelModes` are the game modes that count in events for any levels, `PointsModes` those that count
    /// in events for points. None: all modes.
    std::optional<std::vector<gameplay::GameMode>> AnyLevelModes, PointsModes;
    bool ReportsAnyLevels = false;  // analytics also get levels of the game that count for these events
    bool ReportsPointsLevels = false;
    std::int32_t Segment = 0;         // the player's segment; chooses one of the event's balances
    std::uint32_t Variant = 0;        // the game's variant; chooses a balance, too, by a `VariantsTable`
    bool BeginsNothingNew = false;    // events that have begun go on
    bool IsHidden = false;            // the events go on, but the player doesn't see them
    float WinDelay = 0;               // seconds before the animation of a full postcard begins
    std::optional<bool> UseOpenFade;  // replaces `OpensWithFade`
    std::optional<int> PopupsSortingIndex;  // replaces `PopupSortingOrder`
    /// A sound of the game for this kind's buttons, in place of the click in the events' packages. Empty:
    /// none.
    std::string OverrideClickSoundId;

    void Fields(engine::Visitor& visit);
};

/// The settings of live events, from assets/events/settings.xml.
struct EventsSettings {
    std::vector<EventKindSettings> Kinds;  // in any order
    // Modes whose won levels count for the start conditions of events.
    std::vector<gameplay::GameMode> AccountedModes;
    std::string ConfigUrl, NetworksUrl;
    int TimeoutConfig = 15, TimeoutPackage = 180;  // seconds without an answer or without new bytes
    bool ForgetsStoredOffer = false;               // deletes the last offers at the start
    bool OpensWithFade = true;
    /// Replaces the drawing order of the popups among all windows, and of a preparation event's screen.
    std::optional<int> PopupSortingOrder;
    std::string BannerType;  // tells the server which banners the game shows; empty: it isn't told
    /// The first numbers in the ids of banners and of cards, which no other family of features may have.
    std::uint32_t BannerSystemId = 1000, SystemId = 1000;

    /// The settings of a kind, or the defaults above if it has none.
    const EventKindSettings& Of(std::string_view kind) const;

    void Fields(engine::Visitor& visit);
};

}  // namespace events
