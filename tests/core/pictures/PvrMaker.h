#pragma once

#include "core/pictures/PvrPixels.h"
#include "engine/draw/Pixels.h"

#include <string>

/// Packs a picture as BC7 or ASTC, in the plainest of the many ways these formats know: each block mixes the
/// two colors that differ most.
std::string MakePvr(const engine::Pixels& picture, core::PvrFormat format, int blockSide);
