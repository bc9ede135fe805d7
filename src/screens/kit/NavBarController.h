#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/assets/Assets.h"
#include "engine/layout/Rect.h"
#include "engine/scene/Template.h"
#include "ui/kit/PressableButton.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace screens {

/// What a window can ask its navigation bar for. Each has a template in screens/kit/nav_bar_buttons.xml.
enum class NavBarButtonType { LeftArrowBack, Settings };
constexpr auto Names(NavBarButtonType) {
    using enum NavBarButtonType;
    return std::array{engine::Named{LeftArrowBack, "leftArrowBack"}, engine::Named{Settings, "settings"}};
}

/// An icon or a short text in one color.
class NavBarButton final : public ui::PressableButton {
public:
    static void Fields(NavBarButton& self, engine::Visitor& visit);

protected:
    Look LookOf(engine::ButtonState state) const override;
    void Paint(const Look& look) override;

private:
    engine::Ref<engine::Graphic> _content;
    std::string _colorKey;
};

struct NavBarButtonTemplate {
    static void Fields(NavBarButtonTemplate& self, engine::Visitor& visit);

    NavBarButtonType Type = NavBarButtonType::LeftArrowBack;
    engine::Lazy<engine::Template> Template;
};

struct NavBarButtonsAsset {
    static void Fields(NavBarButtonsAsset& self, engine::Visitor& visit) { visit("buttons", self.Buttons); }

    std::vector<NavBarButtonTemplate> Buttons;
};

/// The strip at the top of a full window: a title in the middle, buttons on both sides. It only tells which
/// button was tapped; what that means is the window's affair. From screens/kit/nav_bar.
class NavBarController final : public engine::Component {
public:
    using Needs = engine::With<engine::Rect>;
    static void Fields(NavBarController& self, engine::Visitor& visit);

    /// In place of those it has. Each side is counted from its edge inwards.
    void SetButtons(
        const std::vector<NavBarButtonType>& left, const std::vector<NavBarButtonType>& right = {});
    void SetTitleKey(std::string key) { _title->SetKey(std::move(key)); }
    void SetTitleText(std::string text) { _title->SetText(std::move(text)); }
    void SetIsInteractable(bool isInteractable);

    /// Clicks go to this function from now on. A second one is ignored until `Unsubscribe`.
    void Subscribe(std::function<void(NavBarButtonType)> onClick);
    void Unsubscribe() { _onClick = {}; }

    float GetPreferredHeight() const { return _preferredHeight; }

    void OnLate(float) override;

private:
    void AddButton(engine::Rect& side, NavBarButtonType type);

    std::shared_ptr<const NavBarButtonsAsset> _buttonsAsset;
    engine::Ref<engine::Rect> _left, _right;  // a row each, as wide as its buttons
    engine::Ref<core::LocalizedSdfTextField> _title;
    float _preferredHeight = 44;

    bool _isInteractable = true;
    std::function<void(NavBarButtonType)> _onClick;
};

}  // namespace screens
