#pragma once

#include "engine/draw/Sprite.h"

#include <vector>

namespace engine {

/// Large textures that small pictures share, so that many are drawn in one go.
/// A page is used anew once nobody holds a picture on it.
class SpritePages {
public:
    static constexpr int LargestPicture = 256;

    /// Puts the picture on a page, or into a texture of its own when it is large. Such a one needs mipmaps if
    /// it may be shown smaller than it is.
    SpriteImage Add(const Pixels& pixels, TextureFilter filterWhenLarge);
    std::size_t Count() const { return _pages.size(); }

private:
    struct Page {
        std::shared_ptr<engine::Texture> Texture;
        int RowBottom = 0, RowHeight = 0, NextX = 0;
        bool Place(int width, int height, int& x, int& y);
        void Clear();
    };
    std::vector<Page> _pages;
};

}  // namespace engine
