#pragma once

#include "banners/carousel/BannerCarousel.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/tween/Sequence.h"
#include "ui/kit/NavBarController.h"
#include "ui/kit/QuellAnimatedButton.h"
#include "ui/kit/TabBarController.h"
#include "ui/windows/AbstractWindowView.h"

#include <vector>

namespace screens {

/// The visible part of the main menu: the game's logo, the banners of the features and the play button.
class MainMenuWindowView final : public ui::AbstractWindowView,
                                 public ui::IShowAnimation,
                                 public ui::IHideAnimation {
public:
    void Fields(engine::Visitor& visit);

    ui::QuellAnimatedButton& StartButton() { return *_startButton; }
    ui::QuellAnimatedButton& RestartButton() { return *_restartButton; }
    ui::NavBarController& NavBar() { return *_navBar; }
    banners::BannerCarousel& Banners() { return *_banners; }
    /// Shows these tabs, or no bar if there is only one.
    ui::TabBarController& ShowTabs(const std::vector<ui::TabBarButtonType>& tabs);

    /// The first time the tabs fade in with the rest. Later they stay while the player goes from tab to tab.
    bool IsFirstVisit = false;
    /// Lets the air appear out of the plain color in which the other screens end.
    void HideAir() { _air->Alpha = 0; }

    void PlayShow(ui::Callback showLogic, ui::Callback onComplete) override;
    void PlayHide(ui::Callback hideLogic, ui::Callback onComplete) override;

private:
    engine::Sequence FadeContent(float from, float to, float seconds);

    std::vector<engine::Ref<engine::CanvasGroup>> _content;  // everything except the background and the tabs
    engine::Ref<engine::CanvasGroup> _air;                   // the background; below it lies the plain color
    engine::Ref<ui::QuellAnimatedButton> _startButton, _restartButton;
    engine::Ref<ui::NavBarController> _navBar;
    engine::Ref<banners::BannerCarousel> _banners;
    engine::Ref<ui::TabBarController> _tabBar;
    engine::Tween _animation;
};

}  // namespace screens
