#pragma once

#include "engine/draw/Pixels.h"
#include "engine/draw/PvrPicture.h"

#include <string>

constexpr int IsPremultiplied = 2;  // flag

std::string PvrFile(
    engine::PvrFormat format, int width, int height, const std::string& packed, int flags = 0);

/// Packs a picture as BC7 or ASTC, in the plainest of the many ways these formats know: each block mixes the
/// two colors that differ most.
std::string MakePvr(const engine::Pixels& picture, engine::PvrFormat format, int blockSide);
