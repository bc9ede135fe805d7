#pragma once

#include "core/container/IFeature.h"

namespace services {

/// The game's interface to tournaments.
class ITournamentsFacade : public core::IFeature {
public:
    virtual bool HasActiveAndVisibleTournament() const = 0;
};

}  // namespace services
