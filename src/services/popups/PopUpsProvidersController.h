#pragma once

#include "engine/base/Event.h"
#include "services/popups/IPopUpProvider.h"

#include <memory>
#include <vector>

namespace services {

/// Lets the features show their popups on a screen, one at a time. A screen makes one each time it is shown
/// and drops it when it is hidden; while it takes input:
///   if (!popups.TryShowPopUp()) popups.Subscribe();
class PopUpsProvidersController final : public engine::Tracked {
public:
    /// Those of all features, in the order of `PopUpSources`. A feature that ends meanwhile has no more.
    explicit PopUpsProvidersController(PopUpPlace place);
    ~PopUpsProvidersController() override { Unsubscribe(); }

    /// The first provider that has one shows it: news of any feature come before invitations.
    bool TryShowPopUp();
    void Subscribe();
    void Unsubscribe();

private:
    struct Entry {
        IPopUpSource* Source;
        std::unique_ptr<IPopUpProvider> PopUps;
    };
    std::vector<Entry> _providers;
    bool _isSubscribed = false;
};

}  // namespace services
