#pragma once

#include "engine/base/EnumNames.h"
#include "engine/base/Result.h"

#include <string>
#include <vector>

namespace tools {

enum class Symmetry {
    Free,
    Turned,  // looks the same upside down
    Mirrored,
};
engine::InCamelCase Names(Symmetry);

/// Which dots of a field are to be covered: all of them, or a picture's.
struct Shape {
    int Width = 0, Height = 0;
    std::vector<bool> Dots;  // row by row
    std::vector<bool> Core;  // the dots of a hidden picture, or empty

    bool Has(int x, int y) const {
        return x >= 0 && x < Width && y >= 0 && y < Height && Dots[static_cast<std::size_t>(y) * Width + x];
    }
    bool IsCore(int x, int y) const {
        return !Core.empty() && Has(x, y) && Core[static_cast<std::size_t>(y) * Width + x];
    }
    bool HasCore() const;
    int Count() const;
    /// Whether its left half, mirrored or turned, gives the right one. A column between them must be bare.
    bool Allows(Symmetry symmetry) const;

    static Shape Full(int width, int height);
};

/// Pictures by name, from a text in which `#` is a dot:
///
///     heart mirrored
///     ..####..
///     .######.
///
/// Of a mirrored one the text holds the left half. An empty line ends a picture.
///
/// `o` is a dot of a picture that hides in the field: no arrow crosses its outline, and its arrows stay until
/// the others are gone.
struct NamedShape {
    std::string Name;
    Shape Picture;
};
engine::Result<std::vector<NamedShape>> ReadShapes(const std::string& text);

}  // namespace tools
