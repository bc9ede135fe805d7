#pragma once

#include "tournaments/TournamentsFacade.h"

namespace tournaments {

/// The end of a tournament: the medals, a page for each, then the avatars; "next time" for who won nothing.
bool ShowResult(TournamentsFacade& tournaments, const PopupState& result);

}  // namespace tournaments
