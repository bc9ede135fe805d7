#pragma once

#include "core/container/IFeature.h"
#include "services/popups/IPopUpProvider.h"

namespace services {

/// Tournaments, as the game sees them.
class ITournamentsFacade : public core::IFeature, public IPopUpSource {
public:
    virtual bool HasActiveAndVisibleTournament() const = 0;
    virtual void OnLevelCompleted(int score) = 0;
};

}  // namespace services
