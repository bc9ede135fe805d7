#pragma once

#include "engine/base/Event.h"

#include <map>
#include <vector>

namespace services {

class IPopUpSource;

/// The features that have popups for the player's free moments, in the order in which they may speak.
class PopUpSources final {
public:
    /// The smallest turn is asked first; of equal ones, who came first.
    void Register(IPopUpSource& source, int turn);
    void Unregister(IPopUpSource& source);
    std::vector<IPopUpSource*> InTurn() const;
    /// Before the feature goes: what it made for a screen has no sense any more.
    engine::Event<IPopUpSource&> Withdrawn;

private:
    std::multimap<int, IPopUpSource*> _sources;
};

}  // namespace services
