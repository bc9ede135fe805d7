#pragma once

#include "ui/kit/QuellBoosterButton.h"
#include "ui/windows/AbstractWindowContent.h"

namespace gameplay {
class GameController;
class GameProfileManager;
class UserProfileManager;
}  // namespace gameplay

namespace screens {

/// The button that shows an arrow which may leave. Each use costs one of the player's hints. When there are
/// none left, a video brings new ones. If the game shows no ads to this player, hints cost nothing.
class GameWindowHintController final : public ui::AbstractWindowContentController<ui::QuellBoosterButton> {
public:
    void OnInit(const std::any&) override;
    void ShowLogic() override { UpdateButtonAvailability(); }

private:
    void Follow() override;
    void OnClick();
    void RequestHints();
    void UpdateButtonAvailability();
    void UpdateAmount();

    gameplay::GameController* _game = nullptr;
    gameplay::GameProfileManager* _profile = nullptr;
    gameplay::UserProfileManager* _settings = nullptr;
    double _lastTap = -1;
};

}  // namespace screens
