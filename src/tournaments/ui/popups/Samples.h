#pragma once

namespace services {
class Feature;
}

namespace tournaments {

class TournamentsFacade;

/// For `./play --open ID`: each popup on made-up records, in the colors of the tournament that is on.
void AddSamples(services::Feature& game, TournamentsFacade& tournaments);

}  // namespace tournaments
