#pragma once

#include "tournaments/TournamentsFacade.h"

#include <cstddef>

namespace tournaments {

/// For `./play --open ID`: its screens, and each popup on made-up records in the tournament's colors.
void AddSamples(services::Feature& game, TournamentsFacade& tournaments);

/// One of them, without the game. After the last number comes the first popup again.
void ShowSample(TournamentsFacade& tournaments, std::size_t number, StandingsState standings);

}  // namespace tournaments
