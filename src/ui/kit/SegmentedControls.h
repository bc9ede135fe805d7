#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/data/Keys.h"
#include "engine/draw/Image.h"
#include "engine/tween/Tween.h"
#include "ui/kit/PressableButton.h"
#include "ui/kit/RollingBadge.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {
class Template;
}

namespace ui {

/// One segment of a SegmentedControls, which sets the segment's colors.
class Segment final : public PressableButton {
public:
    void Fields(engine::Visitor& visit);

    void OnCreate() override;
    void OnState(engine::ButtonState state, bool isInstant) override;
    /// A selected segment doesn't move under a finger, because there is nothing to choose.
    void SetIsSelected(bool isSelected) { _isSelected = isSelected; }
    void SetText(const std::string& title);
    void SetBadge(const std::string& text);  // empty: no badge
    void SetColors(const engine::Color& text, const engine::Color& badge, const engine::Color& badgeText);

private:
    engine::Ref<core::LocalizedSdfTextField> _text;
    engine::Ref<RollingBadge> _badge;
    bool _isSelected = false;
};

/// The theme keys of a segment.
struct SegmentedControlsColors {
    void Fields(engine::Visitor& visit);

    engine::ColorKey TextSelectedColorKey, TextDeselectedColorKey;
    engine::ColorKey BadgeColorKey, BadgeTextColorKey;
    engine::ColorKey SeparatorColorKey;
};

/// A row of segments, one of which is selected. A tap is only reported, and the owner selects. Its template
/// is kit/segmented_controls.
class SegmentedControls final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    struct Item {
        std::string Title;  // its letters are in reading order, also in Arabic
        std::string Badge;  // empty: no badge
    };
    void Init(const std::vector<Item>& segments, std::function<void(int)> onClick, int selection = 0);
    void SelectControl(int index, bool animated);
    void SetControlBadge(int index, const std::string& text);
    /// Shows or hides a segment. The others share the room of a hidden one. The selection stays.
    void SetControlState(int index, bool isShown);

    /// Taps are only reported between `Subscribe` and `Unsubscribe`.
    void Subscribe() { _isSubscribed = true; }
    void Unsubscribe() { _isSubscribed = false; }

    void OnCreate() override;

private:
    void Build(std::size_t count);
    void Mark(int selected);
    float ShownBefore(std::size_t index) const;
    void Place(float at);
    void Paint();

    std::shared_ptr<const engine::Template> _segment, _separator;
    engine::Ref<engine::Node> _segmentsParent, _separatorsParent;
    engine::Ref<engine::Rect> _indicator;
    SegmentedControlsColors _colors;
    float _changeSelectionDuration = 0.3f;  // seconds for the mark to move to another segment
    engine::Curve _selectionEase = DefaultCurve;

    std::vector<engine::Ref<Segment>> _segments;
    // Lines between the segments. Each line is to the right of the segment with the same number.
    std::vector<engine::Ref<engine::Image>> _separators;
    std::function<void(int)> _onClick;
    bool _isSubscribed = false;
    int _selected = 0;
    float _at = 0;     // the place of the mark on the selected segment, in segments from the first one
    float _place = 0;  // the place of the mark without counting hidden segments
    engine::Tween _slide;
};

}  // namespace ui
