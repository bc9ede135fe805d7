#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/data/Keys.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/input/Button.h"
#include "engine/tween/Tween.h"

#include <functional>

namespace screens {

/// A few words on a dark plate. The plate grows with its text, up to its parent's width.
class TooltipView final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    struct AppearSettings {
        float Delay = 0;              // seconds until the tooltip appears
        bool ShowTip = false;         // a small triangle at the upper edge
        std::function<void()> OnTap;  // called by a tap; empty: touches go through the tooltip
    };
    /// Sets the text and fits the size to it. The size is right at once, before the tooltip is seen.
    void SetText(const engine::TextKey& textKey);
    /// Shows the tooltip just below this place in the world: there is its tip, or its upper edge if it has no
    /// tip.
    void Show(engine::Vec2 world, AppearSettings settings);
    void Hide();

private:
    void FitText();

    engine::Ref<core::LocalizedSdfTextField> _text;
    engine::Ref<engine::CanvasGroup> _group;
    engine::Ref<engine::Rect> _tip;
    engine::Ref<engine::Button> _button;
    engine::Vec2 _padding;  // room around the text

    engine::Tween _motion;
};

}  // namespace screens
