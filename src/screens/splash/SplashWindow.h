#pragma once

#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Graphic.h"
#include "ui/windows/AbstractWindowController.h"

#include <functional>

namespace screens {

/// The game's mark appears and goes again. While the levels are still being read it stays and breathes.
class SplashWindowView final : public ui::AbstractWindowView, public ui::IShowAnimation {
public:
    void Fields(engine::Visitor& visit);

    struct Pace {  // seconds
        float FadeIn = 0.45f, Hold = 0.25f, FadeOut = 0.2f;
        /// Who comes back knows the mark, and wants to play.
        static Pace Brief() { return {0.15f, 0.05f, 0.1f}; }
    };
    void SetPace(const Pace& pace) { _pace = pace; }
    /// Levels rise from the plain color of screen fades, the menu from the background that stays.
    void SinkIntoCover() { _sinks = true; }
    /// Asked each frame once the mark has stood for its time.
    void SetReadiness(std::function<bool()> isReady) { _isReady = std::move(isReady); }
    void SetOnOver(ui::Callback onOver) { _onOver = std::move(onOver); }
    void PlayShow(ui::Callback showLogic, ui::Callback onComplete) override;

private:
    void Appear();
    void Breathe();
    void Disappear();

    engine::Ref<engine::CanvasGroup> _iconParent;
    engine::Ref<engine::CanvasGroup> _tracks;  // of the background: the next screen has them elsewhere
    engine::Ref<engine::Graphic> _cover;
    bool _sinks = false;
    bool _enableAnimation = true;
    Pace _pace;
    std::function<bool()> _isReady;
    ui::Callback _onOver;
};

/// The first window of the game. It opens with a function that takes the player on, and calls it once, when
/// a level could start. Without one the mark stays.
class SplashWindowController final : public ui::AbstractWindowController<SplashWindowView>,
                                     public ui::IOpen<ui::Callback> {
public:
    std::string ScreenId() const override { return "splash_window"; }
    void Open(ui::Callback onShowPerformed) override { _onShowPerformed = std::move(onShowPerformed); }

protected:
    void OnShow(bool playAnimation, ui::Callback onComplete) override;

private:
    ui::Callback _onShowPerformed;
};

}  // namespace screens
