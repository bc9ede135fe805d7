#include "events/preparation/field/FieldLayout.h"

namespace events::preparation {

FieldLayout FieldLayout::Of(engine::Vec2 field, engine::Vec2 picture, engine::Vec2 landscape, bool isTablet) {
    const engine::Vec2 covers = isTablet ? landscape : picture;
    const bool isWider = covers.X / covers.Y >= field.X / field.Y;
    const float factor = isWider ? field.Y / covers.Y : field.X / covers.X;
    return {factor, {picture.X * factor, landscape.Y * factor}};
}

}  // namespace events::preparation
