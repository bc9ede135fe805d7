#pragma once

#include "ui/kit/QuellBoosterButton.h"
#include "ui/windows/AbstractWindowControllerWithContent.h"

namespace gameplay {
class GameController;
class GameProfileManager;
class UserProfileManager;
}  // namespace gameplay

namespace screens {

/// The button that shows an arrow which may leave. Each costs one of the player's hints; when there are none
/// left, a video brings new ones. For players without ads they are free.
class GameWindowHintController final : public ui::AbstractWindowContentController<ui::QuellBoosterButton> {
public:
    GameWindowHintController(ui::QuellBoosterButton& button, gameplay::GameController& game);

    void ShowLogic() override { UpdateButtonAvailability(); }
    void OnSubscribe() override;
    void OnUnsubscribe() override;

private:
    void OnClick();
    void RequestHints();
    void UpdateButtonAvailability();
    void UpdateAmount();

    gameplay::GameController& _game;
    gameplay::GameProfileManager& _profile;
    gameplay::UserProfileManager& _settings;
};

}  // namespace screens
