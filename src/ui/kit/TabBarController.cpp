#include "ui/kit/TabBarController.h"

#include "core/runtime/ScreenUtils.h"
#include "engine/draw/Sprite.h"
#include "engine/layout/LayoutPass.h"
#include "engine/scene/Template.h"
#include "ui/themes/ThemeManager.h"

#include <algorithm>
#include <limits>
#include <stdexcept>
#include <utility>

namespace ui {

// ---- A tab

void TabBarItem::Fields(engine::Visitor& visit) {
    VISIT(Type, Icon, TextKey, PhoneButton, TabletButton);
}

void TabBarButton::Fields(engine::Visitor& visit) {
    VISIT(_enabledColorKey, _disabledColorKey, _enabledFont, _disabledFont, _button, _icon, _graphics, _text);
}

void TabBarButton::Initialize(const TabBarItem& item) {
    _type = item.Type;
    if (item.Icon) _icon->SetSprite(item.Icon);
    if (!item.TextKey.empty()) _text->SetKey(item.TextKey);
}

void TabBarButton::OnCreate() {
    Themes().OnColorsChanged.Add(*this, &TabBarButton::Paint);
    Paint();
}

void TabBarButton::SetState(bool isActive) {
    _state = isActive;
    Paint();
}

void TabBarButton::Paint() {
    _text->SetFontStyle(_state ? _enabledFont : _disabledFont);
    _icon->SetColor(ThemeColor(_state ? _enabledColorKey : _disabledColorKey, GetNode()));
    Label().SetColor(_icon->Color);
    for (const auto& graphic : _graphics) graphic->SetColor(_icon->Color);
}

// ---- The bar

void TabBarController::Fields(engine::Visitor& visit) {
    VISIT(_tabs, _phoneButton, _tabletButton, _heightPhones, _heightTablets, _buttonsParent);
}

float TabBarController::GetPreferredHeight() const {
    return core::ScreenUtils::IsTablet() ? _heightTablets : _heightPhones;
}

void TabBarController::SetButtons(
    const std::vector<TabBarButtonType>& buttons, TabBarButtonType activeButton) {
    const bool areThere = std::ranges::equal(buttons,
        _buttons,
        [](TabBarButtonType type, const auto& button) { return button && button->Type() == type; });
    if (!areThere) Build(buttons);
    Activate(activeButton);
}

void TabBarController::Build(const std::vector<TabBarButtonType>& buttons) {
    for (const auto& button : std::exchange(_buttons, {})) {
        if (button) engine::Destroy(button->GetNode());
    }
    const bool isTablet = core::ScreenUtils::IsTablet();
    for (const TabBarButtonType type : buttons) {
        const auto item =
            std::ranges::find_if(_tabs, [type](const TabBarItem& tab) { return tab.Type == type; });
        if (item == _tabs.end()) {
            throw std::invalid_argument("the tab bar has no tab " + std::string(engine::NameOf(type)));
        }
        const auto& own = isTablet ? item->TabletButton : item->PhoneButton;
        const auto& original = own ? own : isTablet ? _tabletButton : _phoneButton;
        auto& button = *engine::Instantiate(*original, _buttonsParent.Get()).Get<TabBarButton>();
        button.GetNode().Name = engine::NameOf(type);
        button.Initialize(*item);
        button.Button().OnClick.Add(*this, [this, type] { OnButtonClick(type); });
        button.Text().Changed.Add(*this, &TabBarController::FitTexts);
        _buttons.push_back(button);
    }
}

void TabBarController::Activate(TabBarButtonType type) {
    _active = type;
    for (const auto& button : _buttons) button->SetState(button->Type() == type);
}

void TabBarController::Subscribe(
    std::function<void(TabBarButtonType)> onClick, std::function<void()> onPlaySound) {
    if (_onClick) return;
    _onClick = std::move(onClick);
    _onPlaySound = std::move(onPlaySound);
}

void TabBarController::Unsubscribe() {
    _onClick = {};
    _onPlaySound = {};
}

void TabBarController::OnButtonClick(TabBarButtonType type) {
    if (!_onClick) return;
    if (type != _active && _onPlaySound) _onPlaySound();
    Activate(type);
    const auto onClick = _onClick;  // the function may unsubscribe, or close the window with this bar
    onClick(type);
}

void TabBarController::Show() {
    engine::RectOf(GetNode()).SetHeight(GetPreferredHeight());
    GetNode().SetActive(true);
}

void TabBarController::Hide() {
    GetNode().SetActive(false);
}

// On phones all names have the same font size: the one that the longest name needs.
void TabBarController::FitTexts() {
    if (core::ScreenUtils::IsTablet()) return;
    engine::LayOutNow(engine::RectOf(GetNode()));
    float smallest = std::numeric_limits<float>::max();
    for (const auto& button : _buttons) {
        engine::Label& label = button->Label();
        label.AutoSize.Max = label.Size;
        smallest = std::min(smallest, label.ShownSize());
    }
    for (const auto& button : _buttons) button->Label().AutoSize.Max = smallest;
}

}  // namespace ui
