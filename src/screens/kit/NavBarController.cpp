#include "screens/kit/NavBarController.h"

#include "ui/themes/ThemeManager.h"

#include <algorithm>
#include <utility>

namespace screens {

namespace {

constexpr float PressedAlpha = 0.6f;
constexpr float DisabledAlpha = 0.38f;

}  // namespace

void NavBarButton::Fields(NavBarButton& self, engine::Visitor& visit) {
    PressableButton::Fields(self, visit);
    visit("content", self._content);
    visit("colorKey", self._colorKey);
}

ui::PressableButton::Look NavBarButton::LookOf(engine::ButtonState state) const {
    const engine::Color color = ui::Themes().GetColor(_colorKey).value_or(engine::Color::Clear());
    if (state == engine::ButtonState::Disabled) return {color.WithAlpha(color.A * DisabledAlpha)};
    if (state == engine::ButtonState::Pressed) return {color.WithAlpha(color.A * PressedAlpha)};
    return {color};
}

void NavBarButton::Paint(const Look& look) {
    _content->SetColor(look.front());
}

void NavBarButtonTemplate::Fields(NavBarButtonTemplate& self, engine::Visitor& visit) {
    visit("type", self.Type);
    visit("template", self.Template);
}

void NavBarController::Fields(NavBarController& self, engine::Visitor& visit) {
    visit("buttonsAsset", self._buttonsAsset);
    visit("left", self._left);
    visit("right", self._right);
    visit("title", self._title);
    visit("preferredHeight", self._preferredHeight);
}

void NavBarController::SetButtons(
    const std::vector<NavBarButtonType>& left, const std::vector<NavBarButtonType>& right) {
    for (engine::Rect* side : {_left.Get(), _right.Get()}) {
        while (!side->GetNode().Children().empty()) engine::Destroy(*side->GetNode().Children().front());
    }
    for (const NavBarButtonType type : left) AddButton(*_left, type);
    for (const NavBarButtonType type : right) AddButton(*_right, type);
}

void NavBarController::AddButton(engine::Rect& side, NavBarButtonType type) {
    const auto& all = _buttonsAsset->Buttons;
    const auto found = std::find_if(
        all.begin(), all.end(), [type](const NavBarButtonTemplate& each) { return each.Type == type; });
    if (found == all.end()) return;
    engine::Node& node = engine::Instantiate(*found->Template.Get(), &side.GetNode());
    if (&side == _right.Get()) node.SetFirst();  // rows run from left to right
    auto& button = *node.Get<engine::Button>();
    button.SetInteractable(_isInteractable);
    button.OnClick.Add(*this, [this, type] {
        if (const auto onClick = _onClick) onClick(type);
    });
}

void NavBarController::SetIsInteractable(bool isInteractable) {
    _isInteractable = isInteractable;
    for (engine::Button* button : GetNode().AllBelow<engine::Button>()) {
        button->SetInteractable(isInteractable);
    }
}

void NavBarController::Subscribe(std::function<void(NavBarButtonType)> onClick) {
    if (!_onClick) _onClick = std::move(onClick);
}

void NavBarController::OnLate(float) {
    // The title stays in the middle of the bar, whatever stands beside it.
    const float beside = std::max(_left->Width(), _right->Width());
    engine::RectOf(_title->GetNode()).SetWidth(Get<engine::Rect>()->Width() - 2 * beside);
}

}  // namespace screens
