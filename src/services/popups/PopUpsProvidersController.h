#pragma once

#include "services/popups/PopupTurns.h"

namespace services {

/// Lets the features show their popups on a screen, one at a time. A screen makes one each time it is shown
/// and drops it when it is hidden; while it takes input:
///   if (!popups.TryShowPopUp()) popups.Subscribe();
class PopUpsProvidersController final : public engine::Tracked {
public:
    explicit PopUpsProvidersController(PopupPlace place);

    bool TryShowPopUp() { return _turns.TryShow(_place); }
    /// One that comes up from now on shows at once.
    void Subscribe() { _isSubscribed = true; }
    void Unsubscribe() { _isSubscribed = false; }

private:
    PopupTurns& _turns;  // of the project context
    const PopupPlace _place;
    bool _isSubscribed = false;
};

}  // namespace services
