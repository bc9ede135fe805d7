#pragma once

#include "tournaments/TournamentsFacade.h"

namespace tournaments {

/// The result of a tournament: a page for each medal, then the avatars. Players who have won nothing see
/// "next time".
bool ShowResult(TournamentsFacade& tournaments, const PopupState& result);

}  // namespace tournaments
