#pragma once

#include "services/rateus/RateUsAnalytics.h"
#include "ui/windows/AbstractWindowViewController.h"

#include <string_view>

namespace services {
class RateUsController;
}

namespace screens {

/// What the windows around a rating have in common: their own sound, words that the server may
/// replace, and no way out by the back key.
class RateUsPopup : public ui::AbstractWindowViewController {
public:
    void OnCreate() override;

protected:
    using Action = services::RateUsAnalytics::PopupAction;
    using Placement = services::RateUsAnalytics::Placement;
    using Type = services::RateUsAnalytics::Type;

    void OnSubscribe() override;
    static services::RateUsController& RateUs();

    /// Tells the log what the player chose, and closes the window.
    void Answer(Type type, Placement placement, Action action, std::string_view scenario = {});
};

}  // namespace screens
