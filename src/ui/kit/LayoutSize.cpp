#include "ui/kit/LayoutSize.h"

namespace ui {

void LayoutSizeValue::Fields(engine::Visitor& visit) {
    VISIT(Type, Value);
}

float LayoutSizeValue::GetValue(float reference) const {
    return Type == MeasureType::Percent ? reference / 100 * Value : Value;
}

void DeviceSpecificLayoutSize::Fields(engine::Visitor& visit) {
    VISIT(_width, _height);
}

engine::LayoutWishes DeviceSpecificLayoutSize::Wishes(engine::Axis axis) {
    const bool isWidth = axis == engine::Axis::Horizontal;
    const auto& size = isWidth ? _width : _height;
    if (!size) return {};
    const engine::Vec2 around = Get<engine::Rect>()->ParentSize();
    return {.Preferred = size->Value().GetValue(isWidth ? around.X : around.Y)};
}

}  // namespace ui
