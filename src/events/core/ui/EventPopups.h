#pragma once

#include "events/core/life/EventProgress.h"
#include "events/core/life/GradualLaunch.h"
#include "events/core/ui/EventFace.h"
#include "ui/windows/WindowContract.h"

#include <functional>
#include <string>
#include <vector>

namespace events {

class Onboarding;

/// Why an event's screen doesn't open.
enum class EventsAlertPopupType { SomethingWrong = 0, NoInternet = 1, NoDiskSpace = 2 };

/// The popups that all kinds of events have. What they say and what they are called is in the kind's
/// `EventWords`, what they show in the event's packages:
///
///     EventPopups(EventFace::Of(event), "g_startscreen").ShowPromo([this] { OpenScreen(); });
///
/// Each answers whether it came. `closed` is called once it has gone, whoever closed it.
class EventPopups {
public:
    /// From where they open, for the log.
    explicit EventPopups(EventFace event, std::string placement = "ge_screen")
        : _event(std::move(event)), _placement(std::move(placement)) {}

    /// In the form that the event wants; some want none.
    bool ShowPromo(ui::Callback play, ui::Callback closed = {}) const;
    /// Reports the first steps, if they are given.
    bool ShowTutorial(Onboarding* firstSteps = nullptr, ui::Callback closed = {}) const;
    /// It opens after some more conditions.
    bool ShowLocked(const Lock& lock, ui::Callback closed = {}) const;
    bool ShowWon(ui::Callback closed = {}) const;
    bool ShowOver(ui::Callback closed = {}) const;

    /// What the latest win brought, as far as this game has such things: the award first.
    bool ShowReward(const UnseenStep& step, int stage, ui::Callback closed = {}) const;
    /// A picture for the player that waits at the end of a ring.
    bool ShowAvatarPromo(std::uint32_t avatar, ui::Callback closed = {}) const;
    /// It has been won: it may be put on at once.
    bool ShowAvatarReward(std::uint32_t avatar, ui::Callback closed = {}) const;

    /// `leave` runs on each of its buttons, which closes it.
    bool ShowAlert(EventsAlertPopupType type, ui::Callback leave = {}) const;

    /// The keys of all that an event like this says in popups and on its card, for those who check its texts.
    std::vector<std::string> TextKeys(bool hasAvatar) const;
    /// And those of the colors that only its packages can bring.
    std::vector<std::string> ColorKeys() const;

private:
    EventFace _event;
    std::string _placement;
};

}  // namespace events
