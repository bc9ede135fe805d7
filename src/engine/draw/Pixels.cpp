#include "engine/draw/Pixels.h"

#include "engine/base/Format.h"
#include "engine/base/Math.h"
#include "engine/draw/SvgCost.h"

#include <SDL_image.h>
#include <pugixml.hpp>

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <memory>
#include <string>

namespace engine {

namespace {

constexpr int LargestSide = 4096;

struct FreeSurface {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

// Fully opaque and fully transparent pixels take a shortcut, since most pixels are one or the other.
std::uint32_t Premultiplied(std::uint32_t color) {
    const unsigned a = color >> 24;
    if (a == 255) return color;
    if (a == 0) return 0;
    const auto part = [color, a](
                          unsigned shift) { return ((color >> shift & 255) * a + 127) / 255 << shift; };
    return part(0) | part(8) | part(16) | a << 24;
}

Result<Pixels> FromSurface(Surface surface) {
    if (!surface) return Fail(std::string("the picture can't be read: ") + IMG_GetError());
    if (surface->w < 1 || surface->h < 1) return Fail("the picture has no size");
    if (surface->format->format != SDL_PIXELFORMAT_RGBA32) {
        surface.reset(SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_RGBA32, 0));
        if (!surface) return Fail("the picture's colours can't be read");
    }
    Pixels pixels{surface->w, surface->h, {}};
    const auto width = static_cast<std::size_t>(surface->w);
    pixels.Colors.resize(width * static_cast<std::size_t>(surface->h));
    const auto* bytes = static_cast<const std::uint8_t*>(surface->pixels);
    std::uint32_t* to = pixels.Colors.data();
    for (int y = surface->h - 1; y >= 0; --y, to += width) {
        std::memcpy(to, bytes + static_cast<std::ptrdiff_t>(y) * surface->pitch, width * sizeof *to);
        std::transform(to, to + width, to, &Premultiplied);
    }
    return pixels;
}

struct CloseSource {
    void operator()(SDL_RWops* source) const { SDL_RWclose(source); }
};
std::unique_ptr<SDL_RWops, CloseSource> Open(std::string_view bytes) {
    return std::unique_ptr<SDL_RWops, CloseSource>(
        SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())));
}

}  // namespace

Pixels Pixels::Part(int x, int y, int width, int height) const {
    Pixels part{width, height, {}};
    part.Colors.reserve(static_cast<std::size_t>(width) * static_cast<std::size_t>(height));
    for (int row = y; row < y + height; ++row) {
        for (int column = x; column < x + width; ++column) {
            part.Colors.push_back(At(std::clamp(column, 0, Width - 1), std::clamp(row, 0, Height - 1)));
        }
    }
    return part;
}

Pixels Pixels::WithRim() const {
    return Part(-1, -1, Width + 2, Height + 2);
}

Result<PictureSize> SizeOfPng(std::string_view bytes) {
    // A PNG file has its width and height at a fixed place, with the highest byte first.
    constexpr std::string_view signature = "\x89PNG\r\n\x1a\n";
    if (bytes.size() < 33 || !bytes.starts_with(signature)) return Fail("no PNG picture");
    const auto number = [&](std::size_t at) {
        std::uint32_t value = 0;
        for (std::size_t i = 0; i < 4; ++i) value = value << 8 | static_cast<std::uint8_t>(bytes[at + i]);
        return value;
    };
    const std::uint32_t width = number(16), height = number(20);
    if (width < 1 || height < 1 || width > LargestSide || height > LargestSide) {
        return Fail("the picture's size is out of range");
    }
    constexpr float pixelsASecond = 3e7f;
    PictureSize size{static_cast<float>(width), static_cast<float>(height)};
    size.Seconds = size.Width * size.Height / pixelsASecond;
    return size;
}

Result<Pixels> ReadPng(std::string_view bytes) {
    if (const auto size = SizeOfPng(bytes); !size) return Fail(size.Fault());
    return FromSurface(Surface(IMG_LoadTyped_RW(Open(bytes).get(), 0, "PNG")));
}

Result<PictureSize> SizeOfSvg(std::string_view text) {
    pugi::xml_document document;
    if (const auto parsed = document.load_buffer(text.data(), text.size()); !parsed) {
        const auto lines = std::ranges::count(text.substr(0, static_cast<std::size_t>(parsed.offset)), '\n');
        return Fail(Format("no SVG picture, line {0}: {1}", 1 + lines, parsed.description()));
    }
    const pugi::xml_node svg = document.child("svg");
    PictureSize size{svg.attribute("width").as_float(), svg.attribute("height").as_float()};
    float x = 0, y = 0, width = 0, height = 0;
    const char* viewBox = svg.attribute("viewBox").as_string();
    if (std::sscanf(viewBox, "%f%*[ ,]%f%*[ ,]%f%*[ ,]%f", &x, &y, &width, &height) == 4)
        size = {width, height};
    if (!(size.Width > 0 && size.Height > 0 && size.Width <= LargestSide && size.Height <= LargestSide)) {
        return Fail("the picture has no size");
    }
    const auto seconds = SecondsOfSvg(document, std::max(size.Width, size.Height));
    if (!seconds) return Fail(seconds.Fault());
    size.Seconds = *seconds;
    return size;
}

Result<Pixels> DrawSvg(std::string_view text, float scale) {
    const auto size = SizeOfSvg(text);
    if (!size) return Fail(size.Fault());
    const int width = static_cast<int>(std::lround(size->Width * scale));
    const int height = static_cast<int>(std::lround(size->Height * scale));
    if (width < 1 || height < 1 || width > LargestSide || height > LargestSide) {
        return Fail("the picture's size is out of range");
    }
    return FromSurface(Surface(IMG_LoadSizedSVG_RW(Open(text).get(), width, height)));
}

}  // namespace engine
