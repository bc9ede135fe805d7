#pragma once

#include "engine/draw/Sprite.h"

#include <vector>

namespace engine {

/// Large textures that many small pictures share, so that they can be drawn together. A page is emptied and
/// used again when nobody needs any of its pictures.
class SpritePages {
public:
    static constexpr int LargestPicture = 256;

    /// Puts a picture on a page. Large pictures get a texture of their own.
    SpriteImage Add(const Pixels& pixels);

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
