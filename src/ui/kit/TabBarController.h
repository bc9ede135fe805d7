#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/data/Keys.h"
#include "engine/draw/Image.h"
#include "engine/input/Button.h"

#include <functional>
#include <memory>
#include <vector>

namespace engine {
class Template;
}

namespace ui {

enum class TabBarButtonType {
    Empty,
    Main,
    DailyChallenge,
    Statistic,
    CustomButton1,
    CustomButton2,
    CustomButton3,
    Meta,
    Me
};
engine::InCamelCase Names(TabBarButtonType);

/// The icon and the name of a tab in the bar. A tab that looks otherwise has templates of its own, which may
/// bring icon and name, too.
struct TabBarItem {
    void Fields(engine::Visitor& visit);

    TabBarButtonType Type = TabBarButtonType::Empty;
    std::shared_ptr<const engine::Sprite> Icon;
    engine::TextKey TextKey;
    std::shared_ptr<const engine::Template> PhoneButton, TabletButton;  // none: those of the bar
};

/// One tab: an icon and a name, in the colors of its state.
class TabBarButton final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void Initialize(const TabBarItem& item);
    TabBarButtonType Type() const { return _type; }
    bool State() const { return _state; }
    void SetState(bool isActive);

    engine::Button& Button() { return *_button; }
    engine::Image& Icon() { return *_icon; }
    core::LocalizedSdfTextField& Text() { return *_text; }
    engine::Label& Label() { return *_text->Get<engine::Label>(); }

    void OnCreate() override;

private:
    void Paint();

    engine::ColorKey _enabledColorKey, _disabledColorKey;
    core::ProjectFontStyle _enabledFont = core::ProjectFontStyle::Caption1Bold;
    core::ProjectFontStyle _disabledFont = core::ProjectFontStyle::Caption1Default;
    engine::Ref<engine::Button> _button;
    engine::Ref<engine::Image> _icon;
    std::vector<engine::Ref<engine::Graphic>> _graphics;  // further parts in the color of the state
    engine::Ref<core::LocalizedSdfTextField> _text;
    TabBarButtonType _type = TabBarButtonType::Empty;
    bool _state = false;
};

/// The tabs at the lower edge of the menu, the calendar and the Me window. It shows the active tab and
/// reports taps. The window decides what a tab opens. Its template is kit/tab_bar.
class TabBarController final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    float GetPreferredHeight() const;
    void SetButtons(const std::vector<TabBarButtonType>& buttons, TabBarButtonType activeButton);

    /// `onClick` is called for every tap, `onPlaySound` only for a tap on another tab than the active one.
    /// There is one subscriber at a time.
    void Subscribe(std::function<void(TabBarButtonType)> onClick, std::function<void()> onPlaySound = {});
    void Unsubscribe();

    void Show();
    void Hide();

    void OnResized() override { FitTexts(); }

private:
    void Build(const std::vector<TabBarButtonType>& buttons);
    void Activate(TabBarButtonType type);
    void OnButtonClick(TabBarButtonType type);
    void FitTexts();

    std::vector<TabBarItem> _tabs;
    std::shared_ptr<const engine::Template> _phoneButton, _tabletButton;
    float _heightPhones = 56;
    float _heightTablets = 50;
    engine::Ref<engine::Node> _buttonsParent;

    std::vector<engine::Ref<TabBarButton>> _buttons;
    TabBarButtonType _active = TabBarButtonType::Empty;
    std::function<void(TabBarButtonType)> _onClick;
    std::function<void()> _onPlaySound;
};

}  // namespace ui
