#pragma once

#include "core/runtime/ScreenUtils.h"
#include "engine/layout/Grid.h"
#include "engine/layout/LayoutElement.h"
#include "engine/layout/Rect.h"
#include "engine/layout/RowColumn.h"

#include <optional>

namespace ui {

/// A value that depends on the screen:
///   <value><phone .../><tabletPortrait .../><tabletLandscape .../></value>
/// Phones use the same value in both orientations. Narrow phones can have their own value in `narrowPhone`;
/// `widthThreshold` says below which width, in units, a phone is narrow. If a value for tablets is missing,
/// the one before it is used.
template <class T>
struct DeviceSpecificValue {
    void Fields(engine::Visitor& visit) {
        VISIT(Phone, NarrowPhone, WidthThreshold, TabletPortrait, TabletLandscape);
    }
    /// The value for the present screen. `root` is a rectangle whose width counts in place of the screen's.
    const T& Value(const engine::Rect* root = nullptr) const {
        if (!core::ScreenUtils::IsTablet()) {
            if (!NarrowPhone) return Phone;
            const float width = root ? root->Width() : core::ScreenUtils::Width();
            return width < WidthThreshold ? *NarrowPhone : Phone;
        }
        if (core::ScreenUtils::IsLandscape() && TabletLandscape) return *TabletLandscape;
        return TabletPortrait ? *TabletPortrait : Phone;
    }

    T Phone{};
    std::optional<T> TabletPortrait, TabletLandscape, NarrowPhone;
    float WidthThreshold = core::ScreenUtils::UsualWidth;
};

/// The place and size of a rectangle.
struct RectTransformSettings {
    void Fields(engine::Visitor& visit);
    void Apply(engine::Rect& rect) const;

    engine::Anchors Anchors;
    engine::Vec2 Pivot{0.5f, 0.5f};
    engine::Vec2 Pos;
    engine::Vec2 SizeDelta;
};

struct LayoutElementSettings {
    void Fields(engine::Visitor& visit);
    void Apply(engine::LayoutElement& element) const;

    engine::Vec2 Min{-1, -1};
    engine::Vec2 Preferred{-1, -1};
    engine::Vec2 Flexible{-1, -1};
    int Priority = 0;
};

/// The spacing and alignment of a row or column.
struct LayoutGroupSettings {
    void Fields(engine::Visitor& visit);
    void Apply(engine::LineGroup& group) const;

    engine::Edges Padding;
    float Spacing = 0;
    // Where one of these values is empty, the row or column keeps its own.
    std::optional<bool> ControlWidth, ControlHeight, ExpandWidth, ExpandHeight;
};

struct GridSettings : engine::GridStyle {
    void Fields(engine::Visitor& visit);
    void Apply(engine::Grid& grid) const;

    engine::Edges Padding;
};

/// The base of components whose values depend on the device. `OnOrientationChanged` is called once when the
/// component is created, and each time the device is turned.
class DeviceSpecificComponent : public engine::Component {
public:
    void OnCreate() override;

protected:
    virtual void OnOrientationChanged() = 0;
};

/// Sets the values of another component on the same node, such as a row or a grid, for the present device and
/// its orientation.
template <class Settings, class Target>
class DeviceSpecificSettings final : public DeviceSpecificComponent {
public:
    void Fields(engine::Visitor& visit) { VISIT(_value, _root); }

protected:
    void OnOrientationChanged() override {
        if (Target* target = Get<Target>()) _value.Value(_root.Get()).Apply(*target);
    }

private:
    DeviceSpecificValue<Settings> _value;
    engine::Ref<engine::Rect> _root;  // the rectangle whose width decides whether a phone is narrow
};

using DeviceSpecificRect = DeviceSpecificSettings<RectTransformSettings, engine::Rect>;
using DeviceSpecificLayoutElement = DeviceSpecificSettings<LayoutElementSettings, engine::LayoutElement>;
using DeviceSpecificLayoutGroup = DeviceSpecificSettings<LayoutGroupSettings, engine::LineGroup>;
using DeviceSpecificGrid = DeviceSpecificSettings<GridSettings, engine::Grid>;

/// Sets the font size of the label on the same node, in place of the size from the label's font style.
class DeviceSpecificFontSize final : public DeviceSpecificComponent {
public:
    void Fields(engine::Visitor& visit) { VISIT(_value); }

    void OnCreate() override;

protected:
    void OnOrientationChanged() override;

private:
    DeviceSpecificValue<float> _value;
};

/// Hides its node on some kinds of devices, for example on phones that are too narrow for it:
///   <DeviceSpecificActive><value phone="true" narrowPhone="false"/></DeviceSpecificActive>
class DeviceSpecificActive final : public DeviceSpecificComponent {
public:
    void Fields(engine::Visitor& visit) { VISIT(_value); }

protected:
    void OnOrientationChanged() override { GetNode().SetActive(_value.Value()); }

private:
    DeviceSpecificValue<bool> _value;
};

}  // namespace ui
