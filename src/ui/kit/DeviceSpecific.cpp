#include "ui/kit/DeviceSpecific.h"

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/device/Device.h"

namespace ui {

void RectTransformSettings::Fields(engine::Visitor& visit) {
    VISIT(Anchors, Pivot, Pos);
    visit("size", SizeDelta);
}

void RectTransformSettings::Apply(engine::Rect& rect) const {
    rect.Anchors = Anchors;
    rect.Pivot = Pivot;
    rect.Pos = Pos;
    rect.SizeDelta = SizeDelta;
}

void LayoutElementSettings::Fields(engine::Visitor& visit) {
    VISIT(Min, Preferred, Flexible, Priority);
}

void LayoutElementSettings::Apply(engine::LayoutElement& element) const {
    element.Min = Min;
    element.Preferred = Preferred;
    element.Flexible = Flexible;
    element.Priority = Priority;
}

void LayoutGroupSettings::Fields(engine::Visitor& visit) {
    VISIT(Padding, Spacing, ControlWidth, ControlHeight, ExpandWidth, ExpandHeight);
}

void LayoutGroupSettings::Apply(engine::LineGroup& group) const {
    group.Padding = Padding;
    group.Spacing = Spacing;
    group.ControlWidth = ControlWidth.value_or(group.ControlWidth);
    group.ControlHeight = ControlHeight.value_or(group.ControlHeight);
    group.ExpandWidth = ExpandWidth.value_or(group.ExpandWidth);
    group.ExpandHeight = ExpandHeight.value_or(group.ExpandHeight);
}

void GridSettings::Fields(engine::Visitor& visit) {
    VISIT(Padding);
    GridStyle::Fields(visit);
}

void GridSettings::Apply(engine::Grid& grid) const {
    grid.Padding = Padding;
    static_cast<GridStyle&>(grid) = *this;
}

void DeviceSpecificComponent::OnCreate() {
    engine::Device().Resized.Add(*this, &DeviceSpecificComponent::OnOrientationChanged);
    OnOrientationChanged();
}

void DeviceSpecificFontSize::OnCreate() {
    // After a change of the language the label has the size from its font style again. So this component sets
    // its own font size again.
    if (auto* text = Get<core::LocalizedSdfTextField>()) {
        text->Changed.Add(*this, &DeviceSpecificFontSize::OnOrientationChanged);
    }
    DeviceSpecificComponent::OnCreate();
}

void DeviceSpecificFontSize::OnOrientationChanged() {
    engine::Label& label = *Get<engine::Label>();
    const float size = _value.Value();
    label.LineHeight *= size / label.Size;
    label.Size = size;
    if (label.AutoSize) label.AutoSize.Max = size;
}

}  // namespace ui
