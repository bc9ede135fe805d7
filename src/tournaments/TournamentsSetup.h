#pragma once

#include "engine/data/Fields.h"
#include "platform/network/ServerLink.h"

#include <memory>
#include <string>

namespace tournaments {

/// assets/tournaments/settings.xml. A game without that file hasn't got the feature.
struct TournamentsSettings {
    static void Fields(TournamentsSettings& self, engine::Visitor& visit);

    bool IsTournamentsEnabled = true;  // as long as the remote key `tournaments_enabled` says nothing else
    std::string Server;                // without a slash at its end
    float RequestTimeout = 5;          // seconds
    std::string DefaultPackage;        // for tournaments that name none
};

/// What the module is given.
struct TournamentsSetup {
    std::shared_ptr<const TournamentsSettings> Settings;
};

}  // namespace tournaments
