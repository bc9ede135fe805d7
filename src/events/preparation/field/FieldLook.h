#pragma once

#include "engine/data/Fields.h"
#include "engine/draw/Sprite.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace events::preparation {

/// The size of a thing on the field.
enum class SizeType {
    Original,            // the picture's size, at its own place
    FullField,           // the size of the background's middle part
    FullFieldLandscape,  // the size of the background with both sides
    FullScreen,
};
engine::InCamelCase Names(SizeType);

enum class AnimationType { Object, Lighting };
engine::InCamelCase Names(AnimationType);

enum class LightingOverlayType { Multiply, Overlay };
engine::InCamelCase Names(LightingOverlayType);

/// A thing that appears in a step. Places and sizes are those of the background picture, from its lower left
/// corner.
struct FieldItem {
    void Fields(engine::Visitor& visit);

    std::uint32_t Id = 0;
    std::string Name;  // the thing's name in `event.xml`; a light and its picture may have the same name
    std::shared_ptr<const engine::Sprite> Picture;
    engine::Color Color;
    engine::Vec2 Position;
    engine::Vec2 OriginalSize;  // the thing's size; 0 0: the size of its picture
    // Things with higher numbers are in front; a light reaches only things with lower numbers.
    int SortingIndex = 0;
    AnimationType Animation = AnimationType::Object;
    SizeType Size = SizeType::Original;
};

/// A light. It colors the background and everything with a lower `SortingIndex`.
struct FieldLight {
    void Fields(engine::Visitor& visit);

    std::uint32_t Id = 0;
    std::string Name;
    LightingOverlayType Type = LightingOverlayType::Multiply;
    engine::Color Color;  // alpha is the strength of the light
    int SortingIndex = 0;
};

/// The look of an event's field, from its package's `screen.xml`.
struct FieldLook {
    using Picture = std::shared_ptr<const engine::Sprite>;
    void Fields(engine::Visitor& visit);

    Picture Background;
    Picture LeftSide, RightSide;  // left and right of the background, on tablets
    // The part of all three pictures that covers the screen on tablets. On phones the background has its
    // height, too.
    engine::Vec2 LandscapeSize;
    std::vector<FieldItem> Items;
    std::vector<FieldLight> Lighting;

    std::vector<Picture> Steps;      // a white icon of what each step brings
    Picture Gift, GiftBox, GiftLid;  // the whole gift, and its parts when it opens

    const FieldItem* FindItem(std::uint32_t id) const;
    const FieldLight* FindLight(std::uint32_t id) const;
    /// Why this look can't be used, as reports say it; empty: it can. Only tablets need both sides.
    std::string Faults(bool isOnTablet) const;
    std::string Faults() const;  // why this look can't be used on this device
};

}  // namespace events::preparation
