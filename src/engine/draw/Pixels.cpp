#include "engine/draw/Pixels.h"

#include "engine/data/PictureSize.h"

#include <SDL_image.h>
#include <png.h>
#include <pugixml.hpp>
#include <zlib.h>

#include <algorithm>
#include <array>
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

// The opposite of `Premultiplied`. Nothing is lost on the way to a file and back.
std::uint32_t Straight(std::uint32_t color) {
    const unsigned a = color >> 24;
    if (a == 255 || a == 0) return color;
    const auto part = [color, a](
                          unsigned shift) { return ((color >> shift & 255) * 255 + a / 2) / a << shift; };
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

/// Copies what a PNG file needs for its pixels. Everything else, such as comments, is left out, and files
/// with more than `most` bytes of colors are refused. libpng would unpack all that, and a small file can hold
/// gigabytes.
Result<std::string> PartsForPixels(std::string_view png, std::size_t most) {
    constexpr std::array<std::string_view, 5> needed{"IHDR", "PLTE", "tRNS", "IDAT", "IEND"};
    constexpr std::size_t signature = 8, frame = 12;  // each part has its length, name and checksum around it
    std::string parts(png.substr(0, signature));
    z_stream colors{};
    inflateInit(&colors);
    std::size_t size = 0;
    for (std::size_t at = signature; at + frame <= png.size() && colors.total_out <= most;
         at += size + frame) {
        size = 0;
        for (std::size_t i = 0; i < 4; ++i) size = size << 8 | static_cast<std::uint8_t>(png[at + i]);
        const std::string_view name = png.substr(at + 4, 4);
        if (std::ranges::find(needed, name) == needed.end()) continue;
        parts += png.substr(at, size + frame);
        if (name != "IDAT") continue;
        const std::string_view packed = png.substr(at + 8, size);
        colors.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(packed.data()));
        colors.avail_in = static_cast<uInt>(packed.size());
        std::array<Bytef, 32768> unused;
        do {
            colors.next_out = unused.data();
            colors.avail_out = unused.size();
        } while (inflate(&colors, Z_NO_FLUSH) == Z_OK && colors.total_out <= most);
    }
    inflateEnd(&colors);
    if (colors.total_out > most) return Fail("the picture has more pixels than it says");
    return parts;
}

/// The length of a row in memory. It is negative, because the bottom row is the first.
png_int_32 RowOf(const png_image& image) {
    return -static_cast<png_int_32>(PNG_IMAGE_ROW_STRIDE(image));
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

Pixels Pixels::Shrunk(int height) const {
    height = std::clamp(height, 1, Height);
    const int width = std::max(1, Width * height / Height);
    Pixels small{width, height, {}};
    small.Colors.reserve(static_cast<std::size_t>(width) * static_cast<std::size_t>(height));
    for (int y = 0; y < height; ++y) {
        const int low = y * Height / height, high = (y + 1) * Height / height;
        for (int x = 0; x < width; ++x) {
            const int left = x * Width / width, right = (x + 1) * Width / width;
            std::array<std::uint32_t, 4> sums{};
            for (int row = low; row < high; ++row) {
                for (int column = left; column < right; ++column) {
                    const std::uint32_t color = At(column, row);
                    for (std::size_t i = 0; i < 4; ++i) sums[i] += color >> (8 * i) & 255;
                }
            }
            const auto count = static_cast<std::uint32_t>((high - low) * (right - left));
            std::uint32_t mean = 0;
            for (std::size_t i = 0; i < 4; ++i) mean |= (sums[i] + count / 2) / count << (8 * i);
            small.Colors.push_back(mean);
        }
    }
    return small;
}

Result<Pixels> ReadPng(std::string_view bytes) {
    const auto size = SizeOfPicture(bytes);
    if (!size) return Fail(size.Fault());
    // libpng repeats every second row of these pictures. Its older versions even write beyond the pixels.
    constexpr std::size_t bits = 24, interlacing = 28;  // where the file has these numbers
    if (bytes[bits] == 16 && bytes[interlacing] != 0)
        return Fail("an interlaced picture can't have 16 bits for each color");
    // A pixel has up to 8 bytes, a row a few more.
    const auto parts = PartsForPixels(bytes, static_cast<std::size_t>(8 * (size->X + 2) * size->Y));
    if (!parts) return Fail(parts.Fault());
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    Pixels pixels;
    if (png_image_begin_read_from_memory(&image, parts->data(), parts->size())) {
        image.format = PNG_FORMAT_RGBA;
        image.flags |= PNG_IMAGE_FLAG_16BIT_sRGB;  // otherwise libpng takes fine colors for much lighter ones
        pixels = {static_cast<int>(image.width), static_cast<int>(image.height), {}};
        pixels.Colors.resize(std::size_t{image.width} * image.height);
        png_image_finish_read(&image, nullptr, pixels.Colors.data(), RowOf(image), nullptr);
    }
    if (PNG_IMAGE_FAILED(image)) return Fail(std::string("the picture can't be read: ") + image.message);
    std::ranges::transform(pixels.Colors, pixels.Colors.begin(), &Premultiplied);
    return pixels;
}

std::string ToPng(const Pixels& pixels) {
    std::vector<std::uint32_t> colors(pixels.Colors.size());
    std::ranges::transform(pixels.Colors, colors.begin(), &Straight);
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.format = PNG_FORMAT_RGBA;
    image.width = static_cast<png_uint_32>(pixels.Width);
    image.height = static_cast<png_uint_32>(pixels.Height);
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::string png(size, '\0');
    png_image_write_to_memory(&image, png.data(), &size, 0, colors.data(), RowOf(image), nullptr);
    png.resize(size);
    return png;
}

Result<Vec2> SizeOfSvg(std::string_view text) {
    // Reads the opening tag alone, which is quick. What is missing after it is a fault, but the attributes
    // are there.
    const std::size_t end = text.find('>', text.find("<svg"));
    pugi::xml_document document;
    (void)document.load_buffer(text.data(), end == text.npos ? 0 : end + 1);
    const pugi::xml_node svg = document.child("svg");
    Vec2 size{svg.attribute("width").as_float(), svg.attribute("height").as_float()};
    float x = 0, y = 0, width = 0, height = 0;
    const char* viewBox = svg.attribute("viewBox").as_string();
    if (std::sscanf(viewBox, "%f%*[ ,]%f%*[ ,]%f%*[ ,]%f", &x, &y, &width, &height) == 4)
        size = {width, height};
    if (!(size.X > 0 && size.Y > 0)) return Fail("the picture has no size");
    return size;
}

Result<Pixels> DrawSvg(std::string_view text, float scale) {
    const auto size = SizeOfSvg(text);
    if (!size) return Fail(size.Fault());
    const int width = static_cast<int>(std::lround(size->X * scale));
    const int height = static_cast<int>(std::lround(size->Y * scale));
    if (width < 1 || height < 1 || width > LargestSide || height > LargestSide) {
        return Fail("the picture's size is out of range");
    }
    return FromSurface(Surface(IMG_LoadSizedSVG_RW(Open(text).get(), width, height)));
}

Result<std::string> FinishSvg(std::string_view text) {
    const auto drawn = DrawSvg(text, FinishedScale);
    if (!drawn) return Fail(drawn.Fault());
    return ToPng(*drawn);
}

}  // namespace engine
