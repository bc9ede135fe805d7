#pragma once

#include "engine/layout/LayoutSource.h"
#include "ui/kit/DeviceSpecific.h"

#include <optional>

namespace ui {

/// A length in units, or in percent of another one.
struct LayoutSizeValue {
    enum class MeasureType { Point, Percent };

    void Fields(engine::Visitor& visit);
    float GetValue(float reference) const;

    MeasureType Type = MeasureType::Point;
    float Value = 0;
};
engine::InCamelCase Names(LayoutSizeValue::MeasureType);

/// How large a rectangle would like to be in its group, by the screen; percent are of its parent.
///   <DeviceSpecificLayoutSize><width><phone type="percent" value="50"/><tabletPortrait value="200"/></width>
///   </DeviceSpecificLayoutSize>
class DeviceSpecificLayoutSize final : public engine::Component, public engine::LayoutSource {
public:
    using Needs = engine::With<engine::Rect>;
    void Fields(engine::Visitor& visit);

    engine::LayoutWishes Wishes(engine::Axis axis) override;

private:
    std::optional<DeviceSpecificValue<LayoutSizeValue>> _width, _height;  // none: says nothing
};

}  // namespace ui
