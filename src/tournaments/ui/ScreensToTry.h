#pragma once

namespace services {
class Feature;
}

namespace tournaments {

class ITournamentScreens;
class TournamentsFacade;

/// For `./play --open ID`: calibration, and the standings of a player who has won a few levels by now.
void AddScreensToTry(services::Feature& game, TournamentsFacade& tournaments, ITournamentScreens& screens);

}  // namespace tournaments
