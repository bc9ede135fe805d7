#pragma once

#include "tournaments/TournamentsFacade.h"

namespace tournaments {

class Gifts;

// These functions open the popups of tournaments, and return whether an optional popup was shown. They also
// call the facade's `PopupShown`, `PopupClosed` and `TutorialSeen`, so callers only choose the moment.

/// Opens a popup that the facade has waiting: the result, the end of the calibration, or the invitation.
bool Show(TournamentsFacade& tournaments, const PopupState& popup);

/// Explains how a tournament works. Screens call `ShowTutorialOnce` when they open.
bool ShowTutorial(TournamentsFacade& tournaments);
bool ShowTutorialOnce(TournamentsFacade& tournaments);

/// Shows the avatar that players can win on a board, and how. Opens once for each board in each tournament.
/// `gifts` are those of the visible board: they fly to their rows when the popup closes, hidden until then.
bool IsAvatarPromotionDue(const TournamentsFacade& tournaments, const BoardState& board);
bool ShowAvatarPromotion(TournamentsFacade& tournaments, const BoardState& board, Gifts* gifts);

/// Opens the popup in which the player types a name. Returns false in games that don't allow names.
bool ShowNickname(TournamentsFacade& tournaments);

/// Problems that a popup can tell the player.
enum class Trouble {
    NoInternet,
    OldStandings,    // the standings can't be updated, so they close
    SomethingWrong,  // the server doesn't answer; the second button asks for help
};
void Tell(const TournamentsFacade& tournaments, Trouble trouble);

}  // namespace tournaments
