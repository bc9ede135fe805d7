#include "tournaments/TournamentsSetup.h"

namespace tournaments {

void TournamentsSettings::Fields(TournamentsSettings& self, engine::Visitor& visit) {
    visit("isTournamentsEnabled", self.IsTournamentsEnabled);
    visit("server", self.Server);
    visit("requestTimeout", self.RequestTimeout);
    visit("defaultPackage", self.DefaultPackage);
}

}  // namespace tournaments
