#pragma once

#include "tournaments/TournamentsFacade.h"
#include "ui/windows/WindowContract.h"

#include <string>

namespace tournaments {

class Gifts;

// All popups of the feature. Those that can be left out say whether they were shown. What the facade
// must know (`PopupShown`, `PopupClosed`, `TutorialSeen`) is told here: callers only choose the
// moment.

/// One that the facade has waiting: the result, calibration passed, or the invitation.
bool Show(TournamentsFacade& tournaments, const PopupState& popup);

/// How a tournament works. Screens call the second one when they open: it shows it to nobody twice.
bool ShowTutorial(TournamentsFacade& tournaments);
bool ShowTutorialOnce(TournamentsFacade& tournaments);

/// The avatar that a board offers and how to win it, once for each board and tournament. `gifts` are those of
/// the board's rows, if it is seen: they hide until the popup is closed, and then fly there.
bool IsAvatarPromotionDue(const TournamentsFacade& tournaments, const BoardState& board);
bool ShowAvatarPromotion(TournamentsFacade& tournaments, const BoardState& board, Gifts* gifts);

/// Where the player types what they are called in their own row. None in games that don't allow it.
bool ShowNickname(TournamentsFacade& tournaments);

/// What is in the way of a screen.
enum class Trouble {
    NoInternet,
    OldStandings,    // they are open, and can't be brought up to date
    SomethingWrong,  // the server has no answer; its second button asks for help
};
void Tell(const TournamentsFacade& tournaments, Trouble trouble);

}  // namespace tournaments
