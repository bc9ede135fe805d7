#pragma once

#include "core/container/IFeature.h"

namespace services {

/// Tournaments, as the game sees them.
class ITournamentsFacade : public core::IFeature {
public:
    virtual bool HasActiveAndVisibleTournament() const = 0;
};

}  // namespace services
