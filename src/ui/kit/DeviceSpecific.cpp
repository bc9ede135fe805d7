#include "ui/kit/DeviceSpecific.h"

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/device/Device.h"

namespace ui {

void RectTransformSettings::Fields(RectTransformSettings& self, engine::Visitor& visit) {
    visit("anchors", self.Anchors);
    visit("pivot", self.Pivot);
    visit("pos", self.Pos);
    visit("size", self.SizeDelta);
}

void RectTransformSettings::Apply(engine::Rect& rect) const {
    rect.Anchors = Anchors;
    rect.Pivot = Pivot;
    rect.Pos = Pos;
    rect.SizeDelta = SizeDelta;
}

void LayoutElementSettings::Fields(LayoutElementSettings& self, engine::Visitor& visit) {
    visit("min", self.Min);
    visit("preferred", self.Preferred);
    visit("flexible", self.Flexible);
    visit("priority", self.Priority);
}

void LayoutElementSettings::Apply(engine::LayoutElement& element) const {
    element.Min = Min;
    element.Preferred = Preferred;
    element.Flexible = Flexible;
    element.Priority = Priority;
}

void LayoutGroupSettings::Fields(LayoutGroupSettings& self, engine::Visitor& visit) {
    visit("padding", self.Padding);
    visit("spacing", self.Spacing);
    visit("controlWidth", self.ControlWidth);
    visit("controlHeight", self.ControlHeight);
    visit("expandWidth", self.ExpandWidth);
    visit("expandHeight", self.ExpandHeight);
}

void LayoutGroupSettings::Apply(engine::LineGroup& group) const {
    group.Padding = Padding;
    group.Spacing = Spacing;
    group.ControlWidth = ControlWidth.value_or(group.ControlWidth);
    group.ControlHeight = ControlHeight.value_or(group.ControlHeight);
    group.ExpandWidth = ExpandWidth.value_or(group.ExpandWidth);
    group.ExpandHeight = ExpandHeight.value_or(group.ExpandHeight);
}

void GridSettings::Fields(GridSettings& self, engine::Visitor& visit) {
    visit("padding", self.Padding);
    GridStyle::Fields(self, visit);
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
    // Each language brings its font, and with it the style's size.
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
