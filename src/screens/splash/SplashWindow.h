#pragma once

#include "engine/draw/CanvasGroup.h"
#include "ui/windows/AbstractWindowController.h"

#include <functional>

namespace screens {

/// The first picture of the game: its mark appears and vanishes. While the levels are still loading it stays
/// and moves a little.
class SplashWindowView final : public ui::AbstractWindowView, public ui::IShowAnimation {
public:
    void Fields(engine::Visitor& visit);

    /// `isReady` says whether the next screen can open. It is asked in each frame after the mark's time is
    /// over.
    void SetReadiness(std::function<bool()> isReady) { _isReady = std::move(isReady); }
    void SetOnOver(ui::Callback onOver) { _onOver = std::move(onOver); }
    void PlayShow(ui::Callback showLogic, ui::Callback onComplete) override;

private:
    void Appear();
    void Breathe();
    void Disappear();

    engine::Ref<engine::CanvasGroup> _iconParent;
    // The arrows in the background. The next screen has them in other places.
    engine::Ref<engine::CanvasGroup> _tracks;
    bool _enableAnimation = true;
    std::function<bool()> _isReady;
    ui::Callback _onOver;
};

/// The first window of the game. It gets a function that opens the next screen, and calls it once, as soon as
/// a level could start. Without that function the mark stays.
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
