#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/data/Keys.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/input/Button.h"
#include "engine/tween/Tween.h"

#include <functional>
#include <string>

namespace ui {

/// A few words on a dark plate, which grows with its text. Templates begin with kit/tooltip. The tooltip
/// stays inside its parent's rectangle.
class TooltipView final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Shows a ready text for three seconds. The tip points to this place in the world from below. `offset`
    /// moves it away, in units.
    void ShowTooltip(std::string text, engine::Vec2 position, engine::Vec2 additionalOffset = {});

    struct AppearSettings {
        float Delay = 0;              // seconds until the tooltip appears
        bool ShowTip = false;         // a small triangle at the upper edge
        std::function<void()> OnTap;  // called by a tap; empty: touches go through the tooltip
    };
    /// Sets the text and fits the size to it. The size is right at once, before the tooltip is seen.
    void SetText(const engine::TextKey& textKey);
    /// Shows the tooltip just below this place in the world, until it is hidden: there is its tip, or its
    /// upper edge if it has no tip. From left to right it keeps its place.
    void Show(engine::Vec2 world, AppearSettings settings);

    void Hide();
    bool IsShown() const { return _isShown; }

private:
    struct Slide;
    static const Slide Falling, Rising;

    void MakeMeasurable();
    void FitText();
    void PutBelow(engine::Vec2 place, bool showsTip);
    void Appear(const Slide& slide, float delay, float seconds);

    engine::Ref<core::LocalizedSdfTextField> _text;
    engine::Ref<engine::CanvasGroup> _group;
    engine::Ref<engine::Rect> _tip;
    engine::Ref<engine::Button> _button;
    engine::Vec2 _padding;            // room around the text
    float _maxWidth = 0;              // 0: as wide as the parent allows
    engine::Vec2 _positionOffset;     // is added to each place of `ShowTooltip`
    float _offsetFromParentSide = 4;  // the least room between the plate and the parent's sides
    float _arrowOffset = 26;          // the least distance between the tip's middle and the plate's sides

    bool _isShown = false;
    const Slide* _slide = &Falling;
    engine::Tween _motion;
};

}  // namespace ui
