#pragma once

#include "tournaments/TournamentsFacade.h"
#include "ui/windows/WindowContract.h"

#include <string>

namespace tournaments {

// All popups of the feature. Each of these says false when nothing could be shown. `PopUpShown` and
// `PopUpClosed`, `TutorialSeen` and `Note` are told here: callers only choose the moment.

/// One that the facade has waiting: the result, calibration passed, or the invitation.
bool Show(TournamentsFacade& tournaments, const PopUpState& popUp);

/// How a tournament works. `from` is for the log: the screen it lies on.
bool ShowTutorial(TournamentsFacade& tournaments, const std::string& from);
/// The same, but only to a player who has never seen it. Screens that open call this one.
bool ShowTutorialOnce(TournamentsFacade& tournaments, const std::string& from);

/// Where the player types what they are called in their own row. None in games that don't allow it.
bool ShowNickname(TournamentsFacade& tournaments);

/// The avatar that a board offers and how to win it: once for each board and tournament. The gifts of its
/// rows stay hidden until `onClosed`, when they fly there.
bool ShowAvatarPromotion(TournamentsFacade& tournaments, const BoardState& board, ui::Callback onClosed);

}  // namespace tournaments
