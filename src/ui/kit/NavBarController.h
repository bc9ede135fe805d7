#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/layout/Rect.h"
#include "engine/scene/Template.h"
#include "ui/kit/QuellAnimatedButton.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace ui {

/// What a window can ask its navigation bar for.
enum class NavBarButtonType { LeftArrowBack, Settings, TrophyRoom, DoneText };
constexpr auto Names(NavBarButtonType) {
    using enum NavBarButtonType;
    return std::array{
        engine::Named{LeftArrowBack, "leftArrowBack"},
        engine::Named{Settings, "settings"},
        engine::Named{TrophyRoom, "trophyRoom"},
        engine::Named{DoneText, "doneText"},
    };
}

/// The strip at the top of a full window: a title in the middle, buttons on both sides. It only tells which
/// button was tapped; what that means is the window's affair. From kit/nav_bar, which knows what each button
/// looks like.
class NavBarController final : public engine::Component {
public:
    using Needs = engine::With<engine::Rect>;
    static void Fields(NavBarController& self, engine::Visitor& visit);

    /// In place of those it has. Each side is counted from its edge inwards. Their nodes are named after
    /// their types.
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
    struct ButtonLook {
        static void Fields(ButtonLook& self, engine::Visitor& visit);

        NavBarButtonType Type = NavBarButtonType::LeftArrowBack;
        std::shared_ptr<const engine::Template> Button;
    };
    void AddButton(engine::Node& side, NavBarButtonType type);

    std::vector<ButtonLook> _buttons;
    engine::Ref<engine::Rect> _left, _right;  // a row each, as wide as its buttons
    engine::Ref<core::LocalizedSdfTextField> _title;
    float _preferredHeight = 44;

    bool _isInteractable = true;
    std::function<void(NavBarButtonType)> _onClick;
};

}  // namespace ui
