#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "core/runtime/FeatureScope.h"
#include "engine/data/Keys.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Image.h"
#include "gameplay/board/GameBoard.h"
#include "ui/kit/NavBarController.h"
#include "ui/windows/AbstractWindowView.h"

#include <memory>
#include <string>

namespace screens {

/// The board with all that stands around it. Where that is stands in the template alone.
/// When it shows, the board appears first and the rest after it. Touches count from the first moment: each
/// arrow takes them as soon as it stands.
///
/// There must be no CanvasGroup on its node: once hidden it has to be inactive, because that is the sign for
/// the win screen to open.
class GameWindowView final : public ui::AbstractWindowView,
                             public ui::IShowAnimation,
                             public ui::IHideAnimation {
public:
    void Fields(engine::Visitor& visit);

    gameplay::GameBoard& Board() const { return *_board; }
    ui::NavBarController& NavBar() const { return *_navBar; }

    void SetHeader(const std::string& title, const engine::TextKey& difficultyKey);
    /// The next hiding lets the board ripple away above the fade, unless a tap cuts that short.
    void PrepareWinAnimation();
    /// Once it is hidden after that: the board's sheet, which stays a moment longer.
    engine::Ref<engine::Rect> WonSheet() const { return _leftSheet; }
    /// The next hiding ends in the color from which that feature's screen rises.
    void SinkInto(std::shared_ptr<const core::FeatureContent> next);

    void Init() override;
    void PlayShow(ui::Callback showLogic, ui::Callback onComplete) override;
    void PlayHide(ui::Callback hideLogic, ui::Callback onComplete) override;

private:
    engine::Tween FadeScreen(float from, float to, float seconds);
    void AppearContent();
    void LeaveSheet();
    void FlashError();

    engine::Ref<core::LocalizedSdfTextField> _title, _difficulty;
    engine::Ref<ui::NavBarController> _navBar;
    engine::Ref<gameplay::GameBoard> _board;
    engine::Ref<engine::CanvasGroup> _errorEffect;  // a red rim around the screen
    engine::Ref<engine::Image> _screenFade;         // covers all of the window
    engine::Ref<engine::Image> _wonSheet;           // the sheet once more, above the fade
    engine::Ref<engine::Rect> _leftSheet;

    bool _hasAppeared = false;
    bool _playWinAnimation = false;
    engine::Tween _errorFlash, _sheetLight;
};

}  // namespace screens
