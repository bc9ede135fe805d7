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

/// The board and everything around it. The template alone says where things are. The board appears first, the
/// rest after it. The window takes input when everything is there.
///
/// This node must not have a CanvasGroup: after hiding, the node has to be inactive, because the win screen
/// waits for that.
class GameWindowView final : public ui::AbstractWindowView,
                             public ui::IShowAnimation,
                             public ui::IHideAnimation {
public:
    void Fields(engine::Visitor& visit);

    gameplay::GameBoard& Board() const { return *_board; }
    ui::NavBarController& NavBar() const { return *_navBar; }

    void SetHeader(const std::string& title, const engine::TextKey& difficultyKey);
    /// Prepares the window's end after a win: the board's dots vanish in a wave while everything else fades.
    void PrepareWinAnimation();
    /// The board's sheet, which stays visible for a moment after a win, when the window is hidden already.
    /// Null at other times.
    engine::Ref<engine::Rect> WonSheet() const { return _leftSheet; }
    /// Sets the plain color that covers this window at its end. The next screen belongs to the feature
    /// `next`, and begins with the same color.
    void SinkInto(std::shared_ptr<const core::FeatureContent> next);

    void Init() override;
    void PlayShow(ui::Callback showLogic, ui::Callback onComplete) override;
    void PlayHide(ui::Callback hideLogic, ui::Callback onComplete) override;

private:
    engine::Tween FadeScreen(float from, float to, float seconds);
    void AppearContent();
    void LeaveSheet();
    void LeaveFade();
    void FlashError();

    engine::Ref<core::LocalizedSdfTextField> _title, _difficulty;
    engine::Ref<ui::NavBarController> _navBar;
    engine::Ref<gameplay::GameBoard> _board;
    engine::Ref<engine::CanvasGroup> _errorEffect;  // a red rim around the screen
    engine::Ref<engine::Image> _screenFade;         // covers the whole window
    engine::Ref<engine::Image> _wonSheet;           // a copy of the sheet, above the fade
    engine::Ref<engine::Rect> _leftSheet;

    bool _hasBoardAppeared = false;
    ui::Callback _onAppeared;  // called when everything has appeared
    bool _playWinAnimation = false;
    engine::Tween _errorFlash;
};

}  // namespace screens
