#include "screens/menu/MainMenuWindowView.h"

#include "engine/tween/Targets.h"
#include "screens/menu/MainMenuLayout.h"
#include "services/features/NewsBadge.h"
#include "ui/kit/Curves.h"

#include <utility>

namespace screens {

void MainMenuWindowView::Fields(engine::Visitor& visit) {
    AbstractWindowView::Fields(visit);
    VISIT(_content, _air, _startButton, _restartButton, _navBar, _banners, _tabBar);
}

ui::TabBarController& MainMenuWindowView::ShowTabs(const std::vector<ui::TabBarButtonType>& tabs) {
    _tabBar->GetNode().SetActive(tabs.size() > 1);
    _tabBar->SetButtons(tabs, ui::TabBarButtonType::Main);
    services::NewsBadge::AddTo(*_tabBar);
    return *_tabBar;
}

void MainMenuWindowView::PlayShow(ui::Callback showLogic, ui::Callback onComplete) {
    showLogic();
    Get<MainMenuLayout>()->Arrive();
    constexpr float seconds = 0.3f;
    engine::Sequence fades = FadeContent(0, 1, seconds);
    if (IsFirstVisit) {
        auto& tabs = _tabBar->GetNode().GetOrAdd<engine::CanvasGroup>();
        // Not a part of `fades`, which ends when another window opens: the tabs would stay half transparent.
        engine::Fade(tabs, 1, seconds).From(0).Ease(ui::DefaultCurve);
    }
    fades.Join(engine::Fade(*_air, 1, seconds).Ease(ui::DefaultCurve));
    _animation = fades.OnComplete(std::move(onComplete));
}

void MainMenuWindowView::PlayHide(ui::Callback hideLogic, ui::Callback onComplete) {
    constexpr float seconds = 0.1f;
    _animation = FadeContent(1, 0, seconds)
                     .Join(engine::Fade(*_air, 0, seconds).From(1).Ease(ui::DefaultCurve))
                     .OnComplete([hideLogic = std::move(hideLogic), onComplete = std::move(onComplete)] {
                         hideLogic();
                         if (onComplete) onComplete();
                     });
}

engine::Sequence MainMenuWindowView::FadeContent(float from, float to, float seconds) {
    engine::Kill(_animation);
    engine::Sequence fades(*this);
    for (const auto& group : _content) {
        fades.Join(engine::Fade(*group, to, seconds).From(from).Ease(ui::DefaultCurve));
    }
    return fades;
}

}  // namespace screens
