#pragma once

#include "events/core/life/EventProgress.h"
#include "events/core/life/StartConditions.h"
#include "events/core/ui/EventFace.h"
#include "ui/windows/WindowContract.h"

#include <string>
#include <vector>

namespace events {

class Onboarding;

/// Why an event's screen doesn't open.
enum class EventsAlertPopupType { SomethingWrong = 0, NoInternet = 1, NoDiskSpace = 2 };

/// The popups that all kinds of events have. Their texts and names are in the kind's `EventWords`, their
/// pictures in the event's packages:
///
///     EventPopups(EventFace::Of(event), "g_startscreen").ShowPromo([this] { OpenScreen(); });
///
/// Each function returns whether its popup opened. `closed` is called when the popup has closed for any
/// reason.
class EventPopups {
public:
    /// `placement` is where the popups open, for analytics.
    explicit EventPopups(EventFace event, std::string placement = "ge_screen")
        : _event(std::move(event)), _placement(std::move(placement)) {}

    /// Whether the event has a popup that invites the player.
    bool HasPromo() const;
    bool ShowPromo(ui::Callback play, ui::Callback closed = {}) const;
    /// Opens the tutorial. If `firstSteps` is given, reports the player's first steps.
    bool ShowTutorial(Onboarding* firstSteps = nullptr, ui::Callback closed = {}) const;
    /// Says that the event opens later, and how far the player is.
    bool ShowLocked(const Lock& lock, ui::Callback closed = {}) const;
    bool ShowWon(ui::Callback closed = {}) const;
    bool ShowOver(ui::Callback closed = {}) const;

    /// Shows what the latest win brought, the award first. Leaves out rewards that have no page.
    bool ShowReward(const UnseenStep& step, int stage, ui::Callback closed = {}) const;
    /// Shows the avatar that the player can win next. For kinds that give avatars.
    bool ShowAvatarPromo(std::uint32_t avatar, ui::Callback closed = {}) const;
    /// Shows an avatar that the player has won, and offers to use it at once.
    bool ShowAvatarReward(std::uint32_t avatar, ui::Callback closed = {}) const;

    /// Says why the event's screen doesn't open. Each button closes the popup and calls `leave`.
    bool ShowAlert(EventsAlertPopupType type, ui::Callback leave = {}) const;

    /// The keys of all texts in this event's popups and card, to check that they exist.
    std::vector<std::string> TextKeys() const;
    /// The keys of colors that must be in the event's packages.
    std::vector<std::string> ColorKeys() const;
    /// The colors that the invitation needs, but the event's packages lack, by their names in reports. The
    /// points of its gradient may also have colors of the game.
    std::vector<std::string> MissingColors() const;

private:
    EventFace _event;
    std::string _placement;
};

}  // namespace events
