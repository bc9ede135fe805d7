#pragma once

#include "banners/cards/WidgetData.h"
#include "events/core/api/EventPlayRequest.h"
#include "events/core/life/EventsReward.h"
#include "gameplay/modes/GameMode.h"
#include "platform/analytics/EventValue.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace events {

class LevelsPackage;
class LiveEvent;

enum class LevelMoment { Started, Moved, Won, Lost };

/// A level that isn't the event's own. Some events count those, too.
struct AnyLevel {
    std::string Id;
    gameplay::GameMode Mode = gameplay::GameMode::Default;
    std::int32_t Difficulty = 0;
    std::uint32_t TimeSec = 0;
    std::uint32_t Score = 0;  // points in this level since the player opened it
    bool IsSolved = false;    // the level's last arrow has left the board
    gameplay::UsedBoosters Boosters = {};
    std::any Data = {};  // further data for this kind of events, see IGameData::EventData
};

struct EventPosition {
    std::uint32_t Stage = 0, Stages = 0;      // the present stage, from 0, and their number
    std::uint32_t LevelsWon = 0, Levels = 0;  // won levels and all levels, over all stages
    bool IsComplete = false;
};

/// What the latest win brought. The player got it when the level was won, but hasn't yet seen it on the
/// event's screen.
struct UnseenStep {
    bool IsStageChange = false;
    std::optional<std::uint32_t> Award;  // the award's id in the awards' catalog
    std::vector<EventsReward> Rewards;

    bool HasGifts() const { return Award || !Rewards.empty(); }
};

struct ScreenRequest {
    std::string Placement;           // where the screen was opened from, for analytics
    bool IsBackToWinScreen = false;  // the back button leads to the win screen
};

/// What analytics get about a card after a level.
struct CardReport {
    std::string State;
    std::uint32_t Progress = 0;
    std::uint32_t Stage = 0;  // the event's stage, from 0
};

/// What played levels mean to one event, how far the player is in it, and how its kind shows that. It is
/// stored in the event's own file. When all is won, it calls the event's `Step`.
class EventProgress : public engine::Tracked {
public:
    explicit EventProgress(LiveEvent& event) : _event(event) {}

    /// Reads and checks the balance for this segment of players. Returns the segment of the balance that is
    /// used: 0 if only the one for all players is there. None: no balance can be used, and the reason has
    /// been reported.
    virtual std::optional<std::uint8_t> Use(const LevelsPackage& levels, std::uint8_t segment) = 0;

    /// Whether the game's variant has changed since `Use`, so that another balance may belong to the event.
    virtual bool HasNewVariant() const { return false; }

    /// The player plays a level that this event started. `request.Progress` says how much of it is done.
    virtual void OnLevel(LevelMoment moment, const EventPlayRequest& request, std::uint32_t timeSec) = 0;
    virtual void OnAnyLevel(LevelMoment, const AnyLevel&) {}
    virtual void OnPoints(const AnyLevel&, std::uint32_t /*points*/) {}
    /// Resets levels that were begun, so that they start from the beginning.
    virtual void ClearLevels() = 0;

    virtual EventPosition Position() const = 0;
    /// Which levels count in this event: its own, or those of the game.
    virtual EventLevelMode LevelMode() const { return EventLevelMode::Self; }
    virtual UnseenStep Unseen() const { return {}; }
    /// Stores that the event's screen has shown what the latest win brought.
    virtual void ApplyWatchedStep() {}
    /// An additional value for reports of a level: "loc", the column and row of the level's cell on a
    /// postcard.
    virtual std::string LevelPlace(const EventPlayRequest&) const { return {}; }
    /// The number of the event's stage in reports of a level and of the event's end. Most kinds count stages
    /// from 1. A won level belongs to the stage in which it was played.
    virtual std::uint32_t StageInReports(LevelMoment) const { return Position().Stage + 1; }
    /// Additional values for all reports of this event.
    virtual platform::EventParams Additions() const { return {}; }
    virtual platform::EventParams AdditionsAtEnd() const { return Additions(); }

    /// Whether the banner of a won event stays until the event's time is over.
    virtual bool StaysWhenWon() const { return false; }

    /// How far the player is in the first steps, see Onboarding.
    virtual std::uint32_t Onboarding() const = 0;
    virtual void SetOnboarding(std::uint32_t steps) = 0;

    // ---- What the player sees
    /// Opens the event's screen. All files for it have been read. Returns false if it can't be opened.
    virtual bool OpenScreen(const ScreenRequest& request) = 0;
    /// Plays an animation between a won level and its win screen, and calls `done` when it has ended. Called
    /// after each won level of the game, also if it doesn't count for the event, unless another event plays
    /// one. Returns false if there is nothing to play; `done` isn't called then.
    virtual bool PlayBeforeWin(const std::function<void()>& /*done*/) { return false; }
    /// Whether a card about the event may appear after a level.
    virtual bool MayShowCard() const { return true; }
    /// The card after a level that shows the player's progress. None: this kind has no such card.
    virtual std::optional<banners::WidgetData> MakeProgressCard(std::function<void()> /*open*/) {
        return std::nullopt;
    }
    /// The values that analytics get with a card. Each kind has its own names for them.
    virtual CardReport ReportOnCard() const = 0;

protected:
    LiveEvent& _event;
};

}  // namespace events
