#pragma once

#include "engine/draw/Batch.h"

namespace engine {

/// What a mask lets through, together with the masks around it. A mask that moves or grows gets a new
/// picture.
struct MaskPicture {
    DrawList Shape;  // white where things show, black where they don't
    Box Area;        // the whole pixels that it covers; nothing shows outside
    mutable std::shared_ptr<const engine::Texture> Texture;  // none until something below the mask is drawn
};

/// Returns the picture of a mask. `around` is what the masks around it let through. While the mask rests,
/// this is the picture of the last frame.
std::shared_ptr<const MaskPicture> FindMask(DrawList shape, Box around);

}  // namespace engine
