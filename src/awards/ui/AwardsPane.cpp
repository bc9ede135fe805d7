#include "awards/ui/AwardsPane.h"

#include "awards/AwardsFacade.h"
#include "awards/Reports.h"
#include "awards/ui/AwardsTab.h"
#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "engine/net/Reachability.h"
#include "engine/scene/Clone.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"
#include "ui/sound/PlaybackController.h"

#include <algorithm>
#include <utility>

namespace awards {

using core::ProjectContext;

namespace {

std::string BadgeText(int count) {
    return count ? std::to_string(count) : std::string();
}

}  // namespace

void AwardsPane::Fields(engine::Visitor& visit) {
    VISIT(_tab, _segments, _segmentsHeight, _pager, _toast, _fade);
}

void AwardsPane::OnInit(const std::any&) {
    _awards = ProjectContext::GetInstance<AwardsFacade>();
    _pager->Turned.Add(*this, [this](int page, int from) {
        if (page != from) Select(page);
    });
}

void AwardsPane::ShowLogic() {
    AbstractWindowContent::ShowLogic();
    Analytics.Send("g_awards_open");
    _news.clear();
    _wasTold = false;
    _awards->Pictures().Failed.Add(*this, &AwardsPane::TellOfMissing);
    SetUpTabs();
    AwardsManager& manager = _awards->Manager();
    manager.NewCountChanged.Add(*this, &AwardsPane::UpdateBadges);
    manager.Changed.Add(*this, [this] { FillTabs(); });
    _awards->Catalog().Updated.Add(*this, [this](bool) { FillTabs(); });
    ProjectContext::GetInstance<core::LocalizationController>()->OnLanguageChange.Add(
        *this, &AwardsPane::SetUpTabs);
}

void AwardsPane::SetUpTabs() {
    AwardsManager& manager = _awards->Manager();
    const bool isSame = std::exchange(_tabs, manager.Tabs()) == _tabs;
    if (_tabs.empty()) return;
    if (_current >= static_cast<int>(_tabs.size())) _current = 0;

    const bool hasSegments = _tabs.size() > 1;
    _segments->GetNode().SetActive(hasSegments);
    engine::RectOf(_pager->GetNode()).SetOffsets({}, {0, hasSegments ? -_segmentsHeight : 0});
    const auto& texts = *ProjectContext::GetInstance<core::LocalizationController>();
    std::vector<ui::SegmentedControls::Item> items;
    for (const auto tab : _tabs) {
        items.push_back({texts.GetValueByKey("awards_tab_" + std::string(engine::NameOf(tab))),
            BadgeText(manager.NewCount(tab))});
    }
    _segments->Init(
        items,
        [this](int tab) {
            if (tab == _current) return ui::Playback().PlaySound(ui::SoundType::button_click);
            if (_fade) {
                FadeTo(tab);
            } else {
                _pager->TurnTo(tab);
            }
            Select(tab);
        },
        _current);
    _pager->SetIsSwipeable(_awards->Settings().EnabledSwipes && hasSegments && !_fade);
    const auto make = [this](int page, engine::Node& parent) {
        engine::Instantiate(*_tab, &parent).Get<AwardsTab>()->Show(*_awards, _tabs[page], _news);
    };
    // Otherwise the open tab stays open, and stays scrolled to the same place.
    if (!isSame) _pager->SetPages(static_cast<int>(_tabs.size()), make, _current);
    AskForMissing();
    FillTabs(true);
}

void AwardsPane::Select(int tab) {
    ui::Playback().PlaySound(ui::SoundType::button_click);
    _current = tab;
    _segments->SelectControl(tab, true);
    AskForMissing();
    FillTabs(true);
    TellOfMissing();
    TabChanged.Raise();
}

void AwardsPane::FadeTo(int tab) {
    constexpr float seconds = 0.15f;
    constexpr auto ease = engine::Ease::InOutCubic;
    engine::Kill(_fading);
    _fade->BlocksTouches = false;  // the old tab takes no more taps
    _fading = engine::Sequence(*this)
                  .Append(engine::Fade(*_fade, 0, seconds).Ease(ease))
                  .Call([this, tab] {
                      _pager->TurnTo(tab, false);
                      _fade->BlocksTouches = true;
                  })
                  .Append(engine::Fade(*_fade, 1, seconds).Ease(ease));
}

void AwardsPane::UpdateBadges() {
    if (_tabs.size() < 2) return;
    for (std::size_t i = 0; i < _tabs.size(); ++i) {
        _segments->SetControlBadge(static_cast<int>(i), BadgeText(_awards->Manager().NewCount(_tabs[i])));
    }
}

void AwardsPane::AskForMissing() {
    for (const AwardsTab* tab : GetNode().AllBelow<AwardsTab>()) {
        if (tab->Tab() == Current() && tab->IsWaiting()) _awards->AskAgain();
    }
}

void AwardsPane::FillTabs(bool isAnew) {
    AwardsManager& manager = _awards->Manager();
    _news.merge(manager.NewAwards());  // without a catalog, no award was new yet
    for (AwardsTab* tab : GetNode().AllBelow<AwardsTab>()) {
        const bool isOpen = tab->Tab() == Current();
        if (isOpen && !isAnew && tab->RowCount() > 0) continue;
        tab->Refresh();
        if (isOpen) manager.SetWatched(Current());
    }
    UpdateBadges();
}

void AwardsPane::OnEnable() {
    engine::Run(*this, [this] { return FollowNetwork(); });
}

engine::Routine AwardsPane::FollowNetwork() {
    for (;;) {
        const bool wasOffline = engine::IsOffline();
        while (engine::IsOffline() == wasOffline) co_await engine::Seconds(1);
        AskForMissing();
        FillTabs();
        if (!wasOffline) continue;
        for (AwardPicture* picture : GetNode().AllBelow<AwardPicture>()) picture->TryAgain();
    }
}

void AwardsPane::TellOfMissing() {
    const auto isMissing = [this](const AwardsTab* tab) {
        return tab->Tab() == Current() && tab->LacksPictures();
    };
    if (!_takesInput || _wasTold || !std::ranges::any_of(GetNode().AllBelow<AwardsTab>(), isMissing)) return;
    _wasTold = true;
    const bool isOffline = engine::IsOffline();
    const std::string key = isOffline ? "um_awards_toast_network_no_" : "um_awards_toast_network_bad_";
    _toast->ShowFor(5, key + "title", key + "desc");
    Analytics.Send("awards_toast_show", {isOffline ? "offline" : "error"});
}

void AwardsPane::OnSubscribe() {
    FillTabs(true);
    _segments->Subscribe();
    _takesInput = true;
    TellOfMissing();
}

void AwardsPane::OnUnsubscribe() {
    _segments->Unsubscribe();
    _takesInput = false;
}

void AwardsPane::HideLogic() {
    if (_toast->GetNode().Active()) _toast->PlayHide({}, false);
    _awards->Pictures().Failed.RemoveAll(*this);
    _awards->Manager().NewCountChanged.RemoveAll(*this);
    _awards->Manager().Changed.RemoveAll(*this);
    _awards->Catalog().Updated.RemoveAll(*this);
    ProjectContext::GetInstance<core::LocalizationController>()->OnLanguageChange.RemoveAll(*this);
    AbstractWindowContent::HideLogic();
}

void AwardsWindow::Open(services::AwardsScreenData data) {
    _data = std::move(data);
    if (_data.IsBackButtonType)
        GetNode().Below<ui::NavBarController>()->SetButtons({ui::NavBarButtonType::LeftArrowBack});
}

void AwardsWindow::OnBarButton(ui::NavBarButtonType type) {
    Analytics.Send("g_awards_action", {"back"});
    if (!_data.CloseTransition) return PageWindow::OnBarButton(type);
    ui::Playback().PlaySound(ui::SoundType::button_click);
    Manager().Back(type == ui::NavBarButtonType::DoneText ? Frame().Depth() : 1, _data.CloseTransition);
}

}  // namespace awards
