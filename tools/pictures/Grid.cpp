#include "tools/pictures/Grid.h"

#include <algorithm>
#include <cstdint>

namespace tools {

using engine::Pixels;

Pixels Shrink(const Pixels& from, int height) {
    if (height >= from.Height) return from;
    const int width = std::max(1, from.Width * height / from.Height);
    Pixels to{width, height, std::vector<std::uint32_t>(static_cast<std::size_t>(width) * height)};
    for (int y = 0; y < height; ++y) {
        const int top = y * from.Height / height, bottom = (y + 1) * from.Height / height;
        for (int x = 0; x < width; ++x) {
            const int left = x * from.Width / width, right = (x + 1) * from.Width / width;
            std::uint32_t sum[4] = {}, count = 0, mean = 0;
            for (int row = top; row < bottom; ++row) {
                for (int column = left; column < right; ++column, ++count) {
                    const std::uint32_t color = from.At(column, row);
                    for (int i = 0; i < 4; ++i) sum[i] += color >> (8 * i) & 0xFF;
                }
            }
            for (int i = 0; i < 4; ++i) mean |= sum[i] / count << (8 * i);
            to.Colors[static_cast<std::size_t>(y) * width + x] = mean;
        }
    }
    return to;
}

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
    int top = height, left = gap;
    for (std::size_t i = 0; i < pictures.size(); ++i) {
        const Pixels& picture = pictures[i];
        if (i % columns == 0) {
            left = gap;
            top -= picture.Height + gap;
        }
        for (int y = 0; y < picture.Height; ++y) {
            std::copy_n(picture.Colors.begin() + static_cast<std::ptrdiff_t>(y) * picture.Width,
                picture.Width,
                grid.Colors.begin() + static_cast<std::ptrdiff_t>(top + y) * grid.Width + left);
        }
        left += picture.Width + gap;
    }
    return grid;
}

}  // namespace tools
