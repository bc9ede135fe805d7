#include "ui/hub/MeWindowView.h"

#include "core/runtime/ScreenUtils.h"
#include "engine/tween/Targets.h"
#include "ui/kit/Curves.h"

#include <utility>

namespace ui {

namespace {

constexpr float SlideDuration = 0.3f;

}  // namespace

void MeWindowView::Fields(engine::Visitor& visit) {
    AbstractWindowView::Fields(visit);
    VISIT(_body,
        _entriesColumn,
        _contentColumn,
        _cards,
        _list,
        _headerSeparator,
        _contentPadding,
        _pane,
        _backButton,
        _title,
        _toast,
        _tabBar,
        _tabletPortraitShare,
        _tabletLandscapeShare);
}

void MeWindowView::Init() {
    AbstractWindowView::Init();
    ConfigureColumns();
    PlacePane(false);
}

void MeWindowView::Turn() {
    ConfigureColumns();
    ScrollToTop();  // the rows have other places after the device is turned
}

void MeWindowView::ConfigureColumns() {
    const bool isTablet = core::ScreenUtils::IsTablet();
    const float share = core::ScreenUtils::IsLandscape() ? _tabletLandscapeShare : _tabletPortraitShare;
    _entriesColumn->Anchors = {{0, 0}, {isTablet ? share : 1, 1}};
    _contentColumn->Anchors = {{isTablet ? share : 0, 0}, {1, 1}};
    _backButton->GetNode().SetActive(!isTablet);
    const float padding = (_customPadding ? *_customPadding : _contentPadding).Value();
    _pane->SizeDelta.X = -2 * padding;
}

void MeWindowView::ShowTabBar(const std::vector<TabBarButtonType>& buttons) {
    _tabBar->SetButtons(buttons, TabBarButtonType::Me);
    if (buttons.empty()) {
        _tabBar->Hide();
    } else {
        _tabBar->Show();
    }
    _body->SetOffsets({0, buttons.empty() ? 0 : _tabBar->GetPreferredHeight()}, {});
}

void MeWindowView::SetHeader(const engine::TextKey& titleKey, bool hasSeparator) {
    _title->GetNode().SetActive(!titleKey.empty());
    if (!titleKey.empty()) _title->SetKey(titleKey);
    _headerSeparator->SetActive(hasSeparator);
}

void MeWindowView::SetPanePadding(const std::optional<DeviceSpecificValue<float>>& padding) {
    _customPadding = padding;
    ConfigureColumns();
}

void MeWindowView::PlacePane(bool isShown) {
    _contentColumn->GetNode().SetActive(isShown);
    _contentColumn->Pos.X = 0;
}

void MeWindowView::SlidePane(bool isShown, Callback onComplete) {
    FinishSlide();
    PlacePane(true);
    const float outside = _entriesColumn->Width();
    _slide = engine::MoveX(*_contentColumn, isShown ? 0 : outside, SlideDuration)
                 .From(isShown ? outside : 0)
                 .Ease(DefaultCurve)
                 .Unscaled()
                 .OnComplete([this, isShown, onComplete = std::move(onComplete)] {
                     PlacePane(isShown);
                     onComplete();
                 });
}

}  // namespace ui
