#include "tools/pictures/Grid.h"

#include <algorithm>
#include <cstdint>

namespace tools {

using engine::Pixels;

Pixels Grid(const std::vector<Pixels>& pictures, std::size_t columns) {
    constexpr int gap = 16;
    constexpr std::uint32_t grey = 0xFF808080;
    Pixels grid;
    int height = gap;
    for (std::size_t i = 0; i < pictures.size(); i += columns) {
        int width = gap;
        for (std::size_t k = i; k < std::min(i + columns, pictures.size()); ++k)
            width += pictures[k].Width + gap;
        grid.Width = std::max(grid.Width, width);
        height += pictures[i].Height + gap;
    }
    grid.Height = height;
    grid.Colors.assign(static_cast<std::size_t>(grid.Width) * grid.Height, grey);
    int bottom = height, left = gap;
    for (std::size_t i = 0; i < pictures.size(); ++i) {
        const Pixels& picture = pictures[i];
        if (i % columns == 0) {
            left = gap;
            bottom -= picture.Height + gap;
        }
        for (int y = 0; y < picture.Height; ++y) {
            std::copy_n(picture.Colors.begin() + static_cast<std::ptrdiff_t>(y) * picture.Width,
                picture.Width,
                grid.Colors.begin() + static_cast<std::ptrdiff_t>(bottom + y) * grid.Width + left);
        }
        left += picture.Width + gap;
    }
    return grid;
}

}  // namespace tools
