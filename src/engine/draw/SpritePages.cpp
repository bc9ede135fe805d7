#include "engine/draw/SpritePages.h"

#include "engine/draw/Pixels.h"
#include "engine/draw/Sharpness.h"

#include <algorithm>
#include <array>

namespace engine {

namespace {

// The side of the white square in the lower left corner of each page. Plain colors are drawn with it.
constexpr int WhiteSide = 4;

// The side of a page in pixels. It is larger if pictures are drawn larger, so that about the same number of
// them fits.
int PageSide() {
    return Sharpness().PixelsPerUnit() > 1.5f ? 1024 : 512;
}

Box UvOf(const Texture& texture, int x, int y, int width, int height) {
    const auto share = [](int part, int whole) {
        return static_cast<float>(part) / static_cast<float>(whole);
    };
    return {share(x, texture.Width()),
        share(y, texture.Height()),
        share(width, texture.Width()),
        share(height, texture.Height())};
}

}  // namespace

void SpritePages::Page::Clear() {
    std::array<std::uint32_t, WhiteSide * WhiteSide> white;
    white.fill(0xFFFFFFFF);
    Texture->Write(0, 0, WhiteSide, WhiteSide, white.data());
    RowBottom = 0;
    RowHeight = WhiteSide;
    NextX = WhiteSide;
}

bool SpritePages::Page::Place(int width, int height, int& x, int& y) {
    if (width > Texture->Width()) return false;  // the first page may be narrower than a picture
    if (NextX + width > Texture->Width()) {
        RowBottom += RowHeight;
        RowHeight = NextX = 0;
    }
    if (RowBottom + height > Texture->Height()) return false;
    x = NextX;
    y = RowBottom;
    NextX += width;
    RowHeight = std::max(RowHeight, height);
    return true;
}

SpriteImage SpritePages::Add(const Pixels& pixels) {
    if (std::max(pixels.Width, pixels.Height) > LargestPicture) {
        auto texture = Texture::Make(pixels.Width, pixels.Height, TextureFormat::Rgba8);
        texture->Write(0, 0, pixels.Width, pixels.Height, pixels.Colors.data());
        texture->IsOpaque =
            std::ranges::all_of(pixels.Colors, [](std::uint32_t color) { return color >> 24 == 255; });
        return {std::move(texture), {0, 0, 1, 1}};
    }
    const Pixels rimmed = pixels.WithRim();
    int x = 0, y = 0;
    Page* page = nullptr;
    for (Page& candidate : _pages) {
        if (candidate.Texture.use_count() == 1) candidate.Clear();
        if (candidate.Place(rimmed.Width, rimmed.Height, x, y)) {
            page = &candidate;
            break;
        }
    }
    if (!page) {
        // The first texture page is for the splash screen, which needs only a few small pictures. So that
        // page is smaller.
        const bool isForSplash = _pages.empty() && std::max(rimmed.Width, rimmed.Height) <= PageSide() / 4;
        const int side = isForSplash ? PageSide() / 2 : PageSide();
        page = &_pages.emplace_back();
        page->Texture = Texture::Make(side, side, TextureFormat::Rgba8);
        page->Texture->HasWhiteCorner = true;
        page->Clear();
        page->Place(rimmed.Width, rimmed.Height, x, y);
    }
    page->Texture->Write(x, y, rimmed.Width, rimmed.Height, rimmed.Colors.data());
    return {page->Texture, UvOf(*page->Texture, x + 1, y + 1, pixels.Width, pixels.Height)};
}

}  // namespace engine
