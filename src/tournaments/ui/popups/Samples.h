#pragma once

#include "tournaments/TournamentsFacade.h"

#include <cstddef>

namespace tournaments {

/// For `./play --open ID`: the feature's screens, and each popup with made-up records in the tournament's
/// colors.
void AddSamples(services::Feature& game, TournamentsFacade& tournaments);

/// Shows the popup with this number, without the game. After the last popup the first one follows again.
void ShowSample(TournamentsFacade& tournaments, std::size_t number, StandingsState standings);

}  // namespace tournaments
