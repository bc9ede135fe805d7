#pragma once

namespace services {
class Feature;
}

namespace dailychallenge {

class DailyChallengeFacade;

/// For `./play --open ID`: each screen of the daily challenge, without a month of playing up to it.
void AddScreensToOpen(services::Feature& game, DailyChallengeFacade& daily);

}  // namespace dailychallenge
