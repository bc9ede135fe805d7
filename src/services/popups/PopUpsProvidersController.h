#pragma once

#include "services/popups/PopupTurns.h"

namespace services {

/// Opens the features' popups on a screen, one at a time. The screen has one of these objects while it is
/// shown. As soon as it takes input, it calls:
///   if (!popups.TryShowPopUp()) popups.Subscribe();
class PopUpsProvidersController final : public engine::Tracked {
public:
    explicit PopUpsProvidersController(PopupPlace place);

    bool TryShowPopUp() { return _turns.TryShow(_place); }
    /// From now on a popup opens as soon as a feature has a new one.
    void Subscribe() { _isSubscribed = true; }
    void Unsubscribe() { _isSubscribed = false; }

private:
    PopupTurns& _turns;  // belongs to the project context
    const PopupPlace _place;
    bool _isSubscribed = false;
};

}  // namespace services
