#pragma once

#include "services/rateus/RateUsAnalytics.h"
#include "ui/windows/AbstractWindowViewController.h"

#include <string_view>

namespace services {
class RateUsController;
}

namespace screens {

/// The base of the windows that ask for a rating. They have a sound of their own, the server may replace
/// their texts, and the back key doesn't close them.
class RateUsPopup : public ui::AbstractWindowViewController {
public:
    void OnCreate() override;

protected:
    using Action = services::RateUsAnalytics::PopupAction;
    using Placement = services::RateUsAnalytics::Placement;
    using Type = services::RateUsAnalytics::Type;

    /// Texts from the server may have another language than the game. The window is mirrored if they are
    /// Arabic.
    void OnLanguageChanged(const std::string& game) override;
    void OnEscape() override {}
    static services::RateUsController& RateUs();

    /// Sends the player's choice to analytics and closes the window.
    void Answer(Type type, Placement placement, Action action, std::string_view scenario = {});
};

}  // namespace screens
