#include "engine/draw/Pixels.h"

#include "engine/data/PictureSize.h"

#include <SDL_image.h>
#include <pugixml.hpp>
#include <zlib.h>

#include <algorithm>
#include <array>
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

Bytef* Bytes(std::string& text) {
    return reinterpret_cast<Bytef*>(text.data());
}

void PutNumber(std::string& out, std::uint32_t value) {
    for (int shift = 24; shift >= 0; shift -= 8) out.push_back(static_cast<char>(value >> shift));
}

// Writes a part of a PNG file: length, kind, content, and a checksum of kind and content.
void PutChunk(std::string& out, const std::string& kind, const std::string& content) {
    std::string body = kind + content;
    PutNumber(out, static_cast<std::uint32_t>(content.size()));
    out += body;
    PutNumber(out, static_cast<std::uint32_t>(crc32(0, Bytes(body), static_cast<uInt>(body.size()))));
}

bool UnpacksToMore(std::string& packed, std::size_t bytes) {
    z_stream stream{};
    inflateInit(&stream);
    stream.next_in = Bytes(packed);
    stream.avail_in = static_cast<uInt>(packed.size());
    std::array<Bytef, 32768> part;
    for (int state = Z_OK; state == Z_OK && stream.total_out <= bytes;) {
        stream.next_out = part.data();
        stream.avail_out = part.size();
        state = inflate(&stream, Z_NO_FLUSH);
    }
    inflateEnd(&stream);
    return stream.total_out > bytes;
}

/// A PNG file without what could unpack to gigabytes: notes, which only describe the picture, and more pixels
/// than it has. The names of all parts but notes begin with a capital letter, except for the color that is
/// transparent.
Result<std::string> PlainPng(std::string_view png, Vec2 size) {
    constexpr std::size_t signature = 8, frame = 12;  // each part has its length, name and checksum around it
    std::string plain(png.substr(0, signature)), packed;
    for (std::size_t at = signature; at + frame <= png.size();) {
        std::size_t length = 0;
        for (std::size_t i = 0; i < 4; ++i) length = length << 8 | static_cast<std::uint8_t>(png[at + i]);
        const std::string_view name = png.substr(at + 4, 4);
        if (name[0] <= 'Z' || name == "tRNS") plain += png.substr(at, length + frame);
        if (name == "IDAT") packed += png.substr(at + 8, length);
        at += length + frame;
    }
    // A pixel has up to 8 bytes, a row a few more.
    if (UnpacksToMore(packed, static_cast<std::size_t>(8 * (size.X + 2) * size.Y)))
        return Fail("the picture has more pixels than it says");
    return plain;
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
    const auto plain = PlainPng(bytes, *size);
    if (!plain) return Fail(plain.Fault());
    return FromSurface(Surface(IMG_LoadTyped_RW(Open(*plain).get(), 0, "PNG")));
}

std::string ToPng(const Pixels& pixels) {
    std::string rows;
    rows.reserve(pixels.Colors.size() * 4 + static_cast<std::size_t>(pixels.Height));
    for (int y = pixels.Height - 1; y >= 0; --y) {
        rows.push_back(0);  // each row begins with the way in which it is stored: as it is
        for (int x = 0; x < pixels.Width; ++x) {
            const std::uint32_t color = Straight(pixels.At(x, y));
            rows.append(reinterpret_cast<const char*>(&color), sizeof color);
        }
    }
    uLongf size = compressBound(rows.size());
    const auto packed = std::make_unique_for_overwrite<char[]>(size);  // most of it stays unused
    compress(reinterpret_cast<Bytef*>(packed.get()), &size, Bytes(rows), rows.size());

    std::string header;
    PutNumber(header, static_cast<std::uint32_t>(pixels.Width));
    PutNumber(header, static_cast<std::uint32_t>(pixels.Height));
    header += std::string("\x08\x06\x00\x00\x00", 5);  // 8 bits for each of red, green, blue and alpha
    std::string png = "\x89PNG\r\n\x1a\n";
    PutChunk(png, "IHDR", header);
    PutChunk(png, "IDAT", {packed.get(), size});
    PutChunk(png, "IEND", {});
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
