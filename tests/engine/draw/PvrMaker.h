#pragma once

#include "engine/draw/Pixels.h"
#include "engine/draw/PvrPicture.h"

#include <string>

constexpr int IsPremultiplied = 2;  // a flag for PvrFile: colors are multiplied by their alpha

std::string PvrFile(
    engine::PvrFormat format, int width, int height, const std::string& packed, int flags = 0);

/// Packs a picture as BC7 or ASTC. These formats know many ways to store a block of pixels. This function
/// uses the simplest one: each block mixes the two colors that differ most.
std::string MakePvr(const engine::Pixels& picture, engine::PvrFormat format, int blockSide);
