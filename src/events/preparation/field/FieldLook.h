#pragma once

#include "engine/data/Fields.h"
#include "engine/draw/Sprite.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace events::preparation {

/// How large a thing is on the field.
enum class SizeType {
    Original,            // as the picture, at its own place
    FullField,           // as the background's middle part
    FullFieldLandscape,  // with both sides
    FullScreen,
};
engine::InCamelCase Names(SizeType);

enum class AnimationType { Object, Lighting };
engine::InCamelCase Names(AnimationType);

enum class LightingOverlayType { Multiply, Overlay };
engine::InCamelCase Names(LightingOverlayType);

/// A thing that a step brings. Places and sizes are those of the background picture, from its lower left
/// corner.
struct FieldItem {
    void Fields(engine::Visitor& visit);

    std::uint32_t Id = 0;
    std::string Name;  // by which `event.xml` calls it; a light and a picture of it may share one
    std::shared_ptr<const engine::Sprite> Picture;
    engine::Color Color;
    engine::Vec2 Position;
    engine::Vec2 OriginalSize;  // 0 0: the picture's own
    int SortingIndex = 0;       // higher ones lie above; lights reach what lies below them
    AnimationType Animation = AnimationType::Object;
    SizeType Size = SizeType::Original;
};

/// Colors everything that lies below it, and the background.
struct FieldLight {
    void Fields(engine::Visitor& visit);

    std::uint32_t Id = 0;
    std::string Name;
    LightingOverlayType Type = LightingOverlayType::Multiply;
    engine::Color Color;  // its alpha is its strength
    int SortingIndex = 0;
};

/// How an event draws its field: what its package says in `screen.xml`.
struct FieldLook {
    using Picture = std::shared_ptr<const engine::Sprite>;
    void Fields(engine::Visitor& visit);

    Picture Background;
    Picture LeftSide, RightSide;  // go on with it on tablets
    engine::Vec2 LandscapeSize;   // what of the three tablets show at least
    std::vector<FieldItem> Items;
    std::vector<FieldLight> Lighting;

    std::vector<Picture> Steps;      // what each step brings, as a white icon
    Picture Gift, GiftBox, GiftLid;  // whole, and in parts that open

    const FieldItem* FindItem(std::uint32_t id) const;
    const FieldLight* FindLight(std::uint32_t id) const;
    /// Why it can't be used, in words that reports know; empty: it can. Only tablets need both sides.
    std::string Faults(bool isOnTablet) const;
    std::string Faults() const;  // on this device
};

}  // namespace events::preparation
