#include "ui/kit/DeviceSpecific.h"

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
}

void LayoutGroupSettings::Apply(engine::LineGroup& group) const {
    group.Padding = Padding;
    group.Spacing = Spacing;
}

void DeviceSpecificComponent::OnCreate() {
    engine::Device().Resized.Add(*this, &DeviceSpecificComponent::OnOrientationChanged);
    OnOrientationChanged();
}

}  // namespace ui
