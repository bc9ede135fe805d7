#pragma once

namespace services {
class Feature;
}

namespace dailychallenge {

class DailyChallengeFacade;

/// Screens for `./play --open ID`, so that developers needn't play for a month to see them.
void AddScreensToOpen(services::Feature& game, DailyChallengeFacade& daily);

}  // namespace dailychallenge
