#include "engine/debug/Screenshot.h"

#include "engine/draw/RenderTexture.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Sharpness.h"
#include "engine/run/Frame.h"

#include <zlib.h>

#include <stdexcept>

namespace engine {

namespace {

void PutNumber(std::string& out, std::uint32_t value) {
    for (int shift = 24; shift >= 0; shift -= 8) out.push_back(static_cast<char>(value >> shift));
}

// Writes a part of a PNG file: length, kind, content, and a checksum of kind and content.
void PutChunk(std::string& out, const std::string& kind, const std::string& content) {
    const std::string body = kind + content;
    PutNumber(out, static_cast<std::uint32_t>(content.size()));
    out += body;
    const auto* bytes = reinterpret_cast<const Bytef*>(body.data());
    PutNumber(out, static_cast<std::uint32_t>(crc32(0, bytes, static_cast<uInt>(body.size()))));
}

std::string Deflate(const std::string& content) {
    uLongf size = compressBound(content.size());
    std::string packed(size, '\0');
    constexpr int fast = 3;
    compress2(reinterpret_cast<Bytef*>(packed.data()),
        &size,
        reinterpret_cast<const Bytef*>(content.data()),
        content.size(),
        fast);
    packed.resize(size);
    return packed;
}

}  // namespace

Pixels TakeScreenshot() {
    Sharpness().SetFull(true);
    Frames().DrawNow();
    Sharpness().SetFull(false);
    if (!Screen().Texture()) throw std::runtime_error("nothing could be drawn");
    return Screen().Texture()->Read();
}

Result<void> SaveScreenshot(const Path& file) {
    return Files().Write(file, ToPng(TakeScreenshot()));
}

std::string ToPng(const Pixels& pixels) {
    std::string rows;
    rows.reserve(pixels.Colors.size() * 3 + static_cast<std::size_t>(pixels.Height));
    for (int y = pixels.Height - 1; y >= 0; --y) {
        // Each row of a PNG picture begins with a number that says how the row is stored. Number 1 stores
        // each byte as the difference to the same byte of the pixel before it.
        rows.push_back(1);
        std::uint32_t before = 0;
        for (int x = 0; x < pixels.Width; ++x) {
            const std::uint32_t color = pixels.At(x, y);
            for (int shift = 0; shift < 24; shift += 8) {
                rows.push_back(static_cast<char>((color >> shift) - (before >> shift)));
            }
            before = color;
        }
    }
    std::string header;
    PutNumber(header, static_cast<std::uint32_t>(pixels.Width));
    PutNumber(header, static_cast<std::uint32_t>(pixels.Height));
    header += std::string("\x08\x02\x00\x00\x00", 5);  // 8 bits for each of red, green and blue
    std::string png = "\x89PNG\r\n\x1a\n";
    PutChunk(png, "IHDR", header);
    PutChunk(png, "IDAT", Deflate(rows));
    PutChunk(png, "IEND", {});
    return png;
}

}  // namespace engine
