#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/data/Keys.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/input/Button.h"
#include "engine/tween/Tween.h"

#include <functional>
#include <string>

namespace screens {

/// A few words on a dark plate. It grows with its text up to the width of its parent.
class TooltipView final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    struct AppearSettings {
        float Delay = 0;              // seconds
        bool ShowTip = false;         // a small point on its upper edge
        std::function<void()> OnTap;  // none: touches go through it
    };
    /// It fits itself to the text. Its size can be asked then, before it is seen.
    void SetText(const engine::TextKey& textKey);
    /// Its tip comes just below that place in the world; without a tip its upper edge lies there.
    void Show(engine::Vec2 world, AppearSettings settings);
    void Hide();

private:
    void FitText();

    engine::Ref<core::LocalizedSdfTextField> _text;
    engine::Ref<engine::CanvasGroup> _group;
    engine::Ref<engine::Rect> _tip;
    engine::Ref<engine::Button> _button;
    engine::Vec2 _padding;  // around the text

    engine::Tween _motion;
};

}  // namespace screens
