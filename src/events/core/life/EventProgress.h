#pragma once

#include "banners/cards/WidgetData.h"
#include "events/core/api/EventPlayRequest.h"
#include "events/core/life/EventsReward.h"
#include "platform/analytics/EventValue.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace events {

class LevelsPackage;
class LiveEvent;
struct MasterConfigEvent;

enum class LevelMoment { Started, Moved, Won, Lost };

/// A level of the game that isn't the event's own. Some events count those, too.
struct AnyLevel {
    std::string Id;
    std::int32_t Mode = 0;  // a gameplay::GameMode
    std::int32_t Difficulty = 0;
    std::uint32_t TimeSec = 0;
    std::uint32_t Score = 0;  // points since it was opened
    bool IsSolved = false;    // its last arrow has left
};

struct EventPosition {
    std::uint32_t Stage = 0, Stages = 0;      // the present one from 0
    std::uint32_t LevelsWon = 0, Levels = 0;  // over all stages
    bool IsComplete = false;
};

/// What the latest win brought and the player has not yet seen on the event's screen. It was given when the
/// level was won.
struct UnseenStep {
    bool HasStep = false;
    bool IsStageChange = false;
    std::optional<std::uint32_t> Award;  // its id in the catalog
    std::optional<std::uint32_t> Avatar;
    std::vector<EventsReward> Rewards;

    bool HasGifts() const { return Award || Avatar || !Rewards.empty(); }
};

/// What the ring around the badge of avatars shows.
struct NextAvatar {
    std::uint32_t Id = 0;  // in the game's own list
    float Progress = 0;    // 0..1, of the way from the last one
};

struct ScreenRequest {
    std::string Placement;           // from where, for the log
    bool IsBackToWinScreen = false;  // where its back button leads
};

/// What the log hears with a card after a level.
struct CardReport {
    std::string State;
    std::uint32_t Progress = 0;
    std::uint32_t Stage = 0;  // from 0
};

/// What played levels mean to one event, where the player stands in it, and how its kind shows that. It keeps
/// it in the event's own file, and tells the event when all is won by a `Step`.
class EventProgress : public engine::Tracked {
public:
    explicit EventProgress(LiveEvent& event) : _event(event) {}

    /// Reads and checks the balance for that segment. The answer is the segment that it has: 0 when it has no
    /// balance for this one. None: it has none that can be used, and the log knows why.
    virtual std::optional<std::uint8_t> Use(const LevelsPackage& levels, std::uint8_t segment) = 0;

    /// Whether that offer has every award that the balance gives.
    virtual bool HasAwardsIn(const MasterConfigEvent& /*offer*/) const { return true; }

    /// The game plays a level that this event asked for. `request.Progress` has how far the player came.
    virtual void OnLevel(LevelMoment moment, const EventPlayRequest& request, std::uint32_t timeSec) = 0;
    virtual void OnAnyLevel(LevelMoment, const AnyLevel&) {}
    virtual void OnPoints(const AnyLevel&, std::uint32_t /*points*/) {}
    /// Levels that were begun begin anew.
    virtual void ClearLevels() = 0;

    virtual EventPosition Position() const = 0;
    /// What counts in it.
    virtual EventLevelMode LevelMode() const { return EventLevelMode::Self; }
    virtual UnseenStep Unseen() const { return {}; }
    /// The screen has shown it.
    virtual void ApplyWatchedStep() {}
    /// None: no further avatar waits.
    virtual std::optional<NextAvatar> Avatar() const { return std::nullopt; }
    /// More for the reports of a level: "loc" is its place on a card.
    virtual std::string LevelPlace(const EventPlayRequest&) const { return {}; }
    /// Of a level, and of the event's end. Most kinds count from 1, and a level won belongs to its own stage.
    virtual std::uint32_t StageInReports(LevelMoment) const { return Position().Stage + 1; }
    /// More for all reports of this event.
    virtual platform::EventParams Additions() const { return {}; }
    virtual platform::EventParams AdditionsAtEnd() const { return Additions(); }

    /// Once it is won and the player has been told, its banner stays until the time is over.
    virtual bool StaysWhenWon() const { return false; }

    /// How far the player came through the first steps, see Onboarding.
    virtual std::uint32_t Onboarding() const = 0;
    virtual void SetOnboarding(std::uint32_t steps) = 0;

    // ---- What the player sees
    /// Everything that it needs has been read. False: it could not be opened.
    virtual bool OpenScreen(const ScreenRequest& request) = 0;
    /// After a level it may still say something.
    virtual bool MayShowCard() const { return true; }
    /// The card after a level that tells how far the player is. None: this kind has no such card.
    virtual std::optional<banners::WidgetData> MakeProgressCard(std::function<void()> /*open*/) {
        return std::nullopt;
    }
    /// Each kind has words of its own there.
    virtual CardReport ReportOnCard() const = 0;

protected:
    LiveEvent& _event;
};

}  // namespace events
