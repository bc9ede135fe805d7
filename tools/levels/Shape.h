#pragma once

#include "engine/base/EnumNames.h"
#include "engine/base/Result.h"

#include <string>
#include <vector>

namespace tools {

enum class Symmetry {
    Free,
    Turned,  // the shape looks the same upside down
    Mirrored,
};
engine::InCamelCase Names(Symmetry);

/// The dots of a field that arrows must cover: all dots, or those of a picture.
struct Shape {
    int Width = 0, Height = 0;
    std::vector<bool> Dots;  // one row after the other
    std::vector<bool> Core;  // the dots of a hidden picture; empty if there is none

    bool Has(int x, int y) const {
        return x >= 0 && x < Width && y >= 0 && y < Height && Dots[static_cast<std::size_t>(y) * Width + x];
    }
    bool IsCore(int x, int y) const {
        return !Core.empty() && Has(x, y) && Core[static_cast<std::size_t>(y) * Width + x];
    }
    bool HasCore() const;
    int Count() const;
    /// Whether the right half is the left one, mirrored or turned. A column between the halves must be empty.
    bool Allows(Symmetry symmetry) const;

    static Shape Full(int width, int height);
};

/// Reads pictures with their names, from a text in which `#` is a dot:
///
///     heart mirrored
///     ..####..
///     .######.
///
/// A mirrored picture is written as its left half. An empty line ends a picture.
///
/// `o` is a dot of a picture that hides in a full field. No arrow crosses its outline, and its arrows leave
/// last.
struct NamedShape {
    std::string Name;
    Shape Picture;
};
engine::Result<std::vector<NamedShape>> ReadShapes(const std::string& text);

}  // namespace tools
