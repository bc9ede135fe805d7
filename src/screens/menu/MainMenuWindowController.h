#pragma once

#include "screens/menu/MainMenuWindowView.h"
#include "ui/windows/AbstractWindowController.h"

#include <string_view>

namespace screens {

/// The game's home: starts the next level, or goes on with the one that was left.
class MainMenuWindowController final : public ui::AbstractWindowController<MainMenuWindowView> {
public:
    std::string ScreenId() const override;

protected:
    void OnInit() override;
    void OnSubscribe() override;

private:
    void OnStartOrContinueClick();
    void OnRestartClick();
    /// The next level of the main sequence. Without `clearProgress` its saved moves stay.
    static void StartGame(bool clearProgress, std::string_view interstitialPlacement);

    bool _hasGameInProgress = false;
};

}  // namespace screens
