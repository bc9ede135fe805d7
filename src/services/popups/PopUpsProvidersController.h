#pragma once

#include "services/popups/IPopUpProvider.h"

#include <memory>
#include <vector>

namespace services {

/// Lets the features show their popups on a screen, one at a time. A screen makes one each time it is shown
/// and drops it when it is hidden; while it takes input:
///   if (!popups.TryShowPopUp()) popups.Subscribe();
class PopUpsProvidersController final {
public:
    using Providers = std::vector<std::unique_ptr<IPopUpProvider>>;

    /// Those of all features. The daily challenge comes first, then tournaments, then live events.
    explicit PopUpsProvidersController(PopUpPlace place);
    explicit PopUpsProvidersController(Providers providers) : _providers(std::move(providers)) {}
    ~PopUpsProvidersController() { Unsubscribe(); }
    PopUpsProvidersController(const PopUpsProvidersController&) = delete;
    PopUpsProvidersController& operator=(const PopUpsProvidersController&) = delete;

    /// The first provider that has one shows it.
    bool TryShowPopUp();
    void Subscribe();
    void Unsubscribe();

private:
    Providers _providers;
    bool _isSubscribed = false;
};

}  // namespace services
