#include "ui/kit/NavBarController.h"

#include <algorithm>
#include <utility>

namespace ui {

void NavBarController::Fields(engine::Visitor& visit) {
    VISIT(_buttons, _usualButton, _left, _right, _title, _preferredHeight);
}

void NavBarController::ButtonLook::Fields(engine::Visitor& visit) {
    VISIT(Type, Icon, TextKey, Button);
}

void NavBarController::SetButtons(
    const std::vector<NavBarButtonType>& left, const std::vector<NavBarButtonType>& right) {
    for (const engine::Rect* side : {_left.Get(), _right.Get()}) {
        while (!side->GetNode().Children().empty()) engine::Destroy(*side->GetNode().Children().front());
    }
    for (const NavBarButtonType type : left) AddButton(_left->GetNode(), type);
    for (const NavBarButtonType type : right) AddButton(_right->GetNode(), type);
}

void NavBarController::AddButton(engine::Node& side, NavBarButtonType type) {
    const auto look =
        std::ranges::find_if(_buttons, [type](const ButtonLook& each) { return each.Type == type; });
    if (look == _buttons.end()) return;
    engine::Node& node = engine::Instantiate(look->Button ? *look->Button : *_usualButton, &side);
    node.Name = engine::NameOf(type);
    // On the right the first button is nearest to the edge, so each further one goes to its left.
    if (&side == &_right->GetNode()) node.SetFirst();
    auto& button = *node.Get<QuellAnimatedButton>();
    if (look->Icon) button.SetIcon(look->Icon.Get());
    if (!look->TextKey.empty()) button.Text().SetKey(look->TextKey);
    button.SetInteractable(_isInteractable);
    button.OnClick.Add(*this, [this, type] {
        if (const auto onClick = _onClick) onClick(type);
    });
}

void NavBarController::SetIsInteractable(bool isInteractable) {
    _isInteractable = isInteractable;
    for (auto* button : GetNode().AllBelow<QuellAnimatedButton>()) {
        button->SetInteractable(isInteractable);
    }
}

void NavBarController::Subscribe(std::function<void(NavBarButtonType)> onClick) {
    if (!_onClick) _onClick = std::move(onClick);
}

void NavBarController::OnLate(float) {
    // The title is in the middle of the bar, even if there are more buttons on one side.
    const float beside = std::max(_left->Width(), _right->Width());
    engine::RectOf(_title->GetNode()).SetWidth(Get<engine::Rect>()->Width() - 2 * beside);
}

}  // namespace ui
