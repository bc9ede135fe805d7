#pragma once

#include "engine/layout/LayoutSource.h"
#include "ui/kit/DeviceSpecific.h"

#include <optional>

namespace ui {

/// A length in units, or in percent of another length.
struct LayoutSizeValue {
    enum class MeasureType { Point, Percent };

    void Fields(engine::Visitor& visit);
    float GetValue(float reference) const;

    MeasureType Type = MeasureType::Point;
    float Value = 0;
};
engine::InCamelCase Names(LayoutSizeValue::MeasureType);

/// The size that a rectangle asks for in its row or column, for each kind of screen. Percent are of the
/// parent.
///   <DeviceSpecificLayoutSize><width><phone type="percent" value="50"/><tabletPortrait value="200"/></width>
///   </DeviceSpecificLayoutSize>
class DeviceSpecificLayoutSize final : public engine::Component, public engine::LayoutSource {
public:
    using Needs = engine::With<engine::Rect>;
    void Fields(engine::Visitor& visit);

    engine::LayoutWishes Wishes(engine::Axis axis) override;

private:
    std::optional<DeviceSpecificValue<LayoutSizeValue>> _width, _height;  // none: the row or column decides
};

}  // namespace ui
