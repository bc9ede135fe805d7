#pragma once

#include <memory>

namespace services {

/// The popups of one feature that wait until the player has a moment for them.
class IPopUpProvider {
public:
    virtual ~IPopUpProvider() = default;

    /// Whether one was shown.
    virtual bool TryShowPopUp() = 0;
    /// While subscribed, a popup that comes up later shows at once.
    virtual void Subscribe() = 0;
    virtual void Unsubscribe() = 0;
};

/// Where the player is. A feature may have other popups for each place.
enum class PopUpPlace { MainScreen, WinScreen };

/// A feature that has popups of its own.
class IPopUpSource {
public:
    virtual ~IPopUpSource() = default;
    /// None when it has no popups there now.
    virtual std::unique_ptr<IPopUpProvider> CreatePopUpProvider(PopUpPlace place) = 0;
};

}  // namespace services
