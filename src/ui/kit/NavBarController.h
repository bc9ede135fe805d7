#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/assets/Assets.h"
#include "engine/data/Keys.h"
#include "engine/draw/Sprite.h"
#include "engine/layout/Rect.h"
#include "engine/scene/Template.h"
#include "ui/kit/QuellAnimatedButton.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace ui {

/// The buttons that a window can have in its navigation bar.
enum class NavBarButtonType {
    Undefined,
    LeftArrowBack,
    RightArrowForward,
    ArrowDown,
    ArrowLeft,
    ArrowRight,
    ArrowUp,
    ArrowCheck,
    Clean,
    Eye,
    Hint,
    Home,
    Image,
    Images,
    Info,
    Lock,
    LockOpen,
    Me,
    Palette,
    Pause,
    Play,
    PlayRounded,
    Settings,
    ShareAndroid,
    ShareIOS,
    Statistic,
    Store,
    Sorting,
    Trash,
    TrophyRoom,
    MergeCheck,
    Games,
    Daily,
    ThreeDots,
    Plus,
    DoneText,
};
engine::InCamelCase Names(NavBarButtonType);

/// The bar at the top of a window: a title in the middle, buttons on both sides. The bar only reports which
/// button was tapped, and the window decides what happens. Its template is kit/nav_bar. To see all buttons:
///   ./play --open bars_gallery
class NavBarController final : public engine::Component {
public:
    using Needs = engine::With<engine::Rect>;
    void Fields(engine::Visitor& visit);

    /// Replaces all buttons. On each side the first button is nearest to the edge. The nodes have the names
    /// of their button types.
    void SetButtons(
        const std::vector<NavBarButtonType>& left, const std::vector<NavBarButtonType>& right = {});
    void SetTitleKey(engine::TextKey key) { _title->SetKey(std::move(key)); }
    void SetTitleText(std::string text) { _title->SetText(std::move(text)); }
    void SetIsInteractable(bool isInteractable);

    /// Calls this function for each tap on a button. A second function is ignored until `Unsubscribe`.
    void Subscribe(std::function<void(NavBarButtonType)> onClick);
    void Unsubscribe() { _onClick = {}; }

    float GetPreferredHeight() const { return _preferredHeight; }

    void OnLate(float) override;

private:
    struct ButtonLook {
        void Fields(engine::Visitor& visit);

        NavBarButtonType Type = NavBarButtonType::Undefined;
        // An icon is loaded at its first use, because most windows need only two icons.
        engine::Lazy<engine::Sprite> Icon;
        engine::TextKey TextKey;
        // The template of this button. Null: the one that most buttons of the bar have.
        std::shared_ptr<const engine::Template> Button;
    };
    void AddButton(engine::Node& side, NavBarButtonType type);

    std::vector<ButtonLook> _buttons;
    std::shared_ptr<const engine::Template> _usualButton;
    engine::Ref<engine::Rect> _left, _right;  // a row of buttons at each side
    engine::Ref<core::LocalizedSdfTextField> _title;
    float _preferredHeight = 44;

    bool _isInteractable = true;
    std::function<void(NavBarButtonType)> _onClick;
};

}  // namespace ui
