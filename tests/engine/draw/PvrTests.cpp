/*
 * Checks that PVR files are read into the right pixels and that broken ones are refused. Most data
 * is written by hand or by a fixed number sequence, wrapped by PvrFile, loaded by ReadPvr and read
 * back as pixels for ExpectColor. The last test goes through the assets instead and compares
 * packed pictures with the drawing they were made from, using MakePvr when one is missing.
 */
#include "engine/assets/Assets.h"
#include "engine/data/Files.h"
#include "engine/data/Paths.h"
#include "engine/debug/TestApp.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Sprite.h"
#include "tests/core/serializer/Hex.h"
#include "tests/engine/draw/PvrMaker.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

std::string Times(int count, const std::string& word) {
    std::string all;
    for (int i = 0; i < count; ++i) all += word;
    return all;
}

/// Cards round mixtures differently.
void ExpectColor(std::uint32_t color, const std::string& digits, std::size_t place = 0) {
    // Four bytes make a pixel, so place 1 of "FF0000FF AA0055FF 0000FFFF" is AA0055FF. The first
    // byte is red, which a color keeps in its lowest bits.
    const std::string expected = FromHex(digits).substr(place * 4, 4);
    for (std::size_t part = 0; part < 4; ++part) {
        EXPECT_NEAR(color >> part * 8 & 255, static_cast<std::uint8_t>(expected[part]), 2)
            << "part " << part << " of pixel " << place;
    }
}

TEST(PvrTest, TheCardUnpacksEveryFormat) {
    using enum PvrFormat;
    const std::string redAstc = FromHex("FCFDFFFFFFFFFFFF FFFF00000000FFFF");  // a whole block of it
    // The blocks are small enough to follow by hand. In "red, a mixture and blue" the ends are
    // F800 (red) and 001F (blue), low byte first. The third row is 20, which gives its third pixel
    // the value 2: two thirds red and one third blue, AA0055. The fourth row is 40, so the last
    // pixel has the value 1: blue.
    const struct {
        const char* Name;
        PvrFormat Format;
        int Side;
        std::string Packed;
        const char* Pixels;  // the first, the middle and the last one: premultiplied red, green, blue, alpha
        // The two DXT5 cases share one block whose last pixel is red with an alpha of 0. Without
        // the flag the color is multiplied by alpha and gives 00000000. With it the red stays:
        // FF000000.
        int Flags = 0;
    } cases[] = {
        {"ETC1", ETC1, 4, FromHex("FF000000 00000000"), "FF0202FF FF0202FF FF0202FF"},
        {"ETC2", ETC2_RGB, 4, FromHex("FF000000 00000000"), "FF0202FF FF0202FF FF0202FF"},
        {"ETC2 half seen",
            ETC2_RGBA,
            4,
            FromHex("8000000000000000 FF00000000000000"),
            "80010180 80010180 80010180"},
        {"ETC2 with a hole", ETC2_RGB_A1, 4, FromHex("F8000000 00010000"), "00000000 FF0000FF FF0000FF"},
        {"red, a mixture and blue", DXT1, 4, FromHex("00F8 1F00 00002040"), "FF0000FF AA0055FF 0000FFFF"},
        {"a hole", DXT1, 4, FromHex("1F00 00F8 FFFFFFFF"), "00000000 00000000 00000000"},
        {"with alpha",
            DXT5,
            4,
            FromHex("FF00 000000000020 00F8 1F00 00000000"),
            "FF0000FF FF0000FF 00000000"},
        {"the same, premultiplied",
            DXT5,
            4,
            FromHex("FF00 000000000020 00F8 1F00 00000000"),
            "FF0000FF FF0000FF FF000000",
            IsPremultiplied},
        {"one value", BC4, 4, FromHex("FF00 000000000020"), "FF0000FF FF0000FF 000000FF"},
        {"two values", BC5, 4, FromHex("FF00 000000000020 8000 000000000000"), "FF8000FF FF8000FF 008000FF"},
        {"ASTC 4x4", ASTC_4x4, 8, Times(4, redAstc), "FF0000FF FF0000FF FF0000FF"},
        {"ASTC 5x5", ASTC_5x5, 10, Times(4, redAstc), "FF0000FF FF0000FF FF0000FF"},
        {"ASTC 10x10", ASTC_10x10, 20, Times(4, redAstc), "FF0000FF FF0000FF FF0000FF"},
        {"ASTC 12x12", ASTC_12x12, 23, Times(4, redAstc), "FF0000FF FF0000FF FF0000FF"},
        {"light and tint", YUY2, 2, FromHex("EB801080 EB801080"), "FFFFFFFF 000000FF 000000FF"},
        {"a plain picture",
            PVRTC_4bpp_RGBA,
            8,
            Times(4, FromHex("00000000 00FC00FC")),
            "FF0000FF FF0000FF FF0000FF"},
        {"its other color",
            PVRTC_4bpp_RGB,
            8,
            Times(4, FromHex("FFFFFFFF 00FC1F80")),
            "0000FFFF 0000FFFF 0000FFFF"},
        {"the same in two bits",
            PVRTC_2bpp_RGB,
            16,
            Times(8, FromHex("FFFFFFFF 00FC1F80")),
            "0000FFFF 0000FFFF 0000FFFF"},
        {"with shares of neighbours",
            PVRTC_2bpp_RGB,
            16,
            Times(8, FromHex("FFFFFFFF 01FC1F80")),
            "0000FFFF 0000FFFF 0000FFFF"},
    };
    TestApp app;
    for (const auto& [name, format, side, packed, pixels, flags] : cases) {
        SCOPED_TRACE(name);
        const auto picture = ReadPvr(PvrFile(format, side, side, packed, flags), name);
        ASSERT_TRUE(picture) << picture.Fault();
        const Pixels drawn = (*picture)->Read();
        ExpectColor(drawn.At(0, 0), pixels, 0);
        // For a side of 23 this is pixel (11, 11), the last one of the first 12x12 block, while
        // the next check reads (22, 22) from the fourth block.
        ExpectColor(drawn.At(side / 2, side / 2), pixels, 1);
        ExpectColor(drawn.At(side - 1, side - 1), pixels, 2);
    }
}

/// Two small pictures, blown up, and how much of each a pixel gets.
TEST(PvrTest, PvrtcMixesTwoPictures) {
    constexpr int width = 32, height = 16;
    std::string any;
    // Fills 256 bytes, four bits for each pixel. The two-bit formats need only the first half. The
    // expected colors below belong to exactly these bytes, so another start, factor or size makes
    // them all wrong. The top byte is taken because the low bits of such a sequence repeat soon.
    for (std::uint32_t number = 1; any.size() < width * height / 2;) {
        number = number * 1664525 + 1013904223;
        any += static_cast<char>(number >> 24);
    }
    const struct {
        const char* Name;
        PvrFormat Format;
        // PVRTC blends its two colors from the four nearest words and wraps round at the edges, so
        // the pixels (0, 0) and (31, 15) also depend on words from the opposite sides.
        int X, Y;
        const char* Color;
    } cases[] = {
        {"the first pixel takes from all edges", PvrFormat::PVRTC_4bpp_RGBA, 0, 0, "A47F8BA5"},
        {"a hole", PvrFormat::PVRTC_4bpp_RGBA, 15, 2, "4B804200"},
        {"the last word of a row", PvrFormat::PVRTC_4bpp_RGBA, 29, 7, "7B894BFA"},
        {"the last pixel", PvrFormat::PVRTC_4bpp_RGBA, 31, 15, "4885D695"},
        {"two bits, at the edges", PvrFormat::PVRTC_2bpp_RGBA, 0, 0, "6F319494"},
        {"a share of its own", PvrFormat::PVRTC_2bpp_RGBA, 14, 2, "50324F90"},
        {"shares of neighbours", PvrFormat::PVRTC_2bpp_RGBA, 15, 2, "533E589D"},
        {"shares of others", PvrFormat::PVRTC_2bpp_RGBA, 9, 12, "8FA77D94"},
        {"two bits, the last pixel", PvrFormat::PVRTC_2bpp_RGBA, 31, 15, "6A9AC445"},
    };
    TestApp app;
    for (const auto& [name, format, x, y, color] : cases) {
        SCOPED_TRACE(name);
        // The flag keeps colors from being multiplied by alpha. Otherwise "a hole", with its alpha
        // of 0, would lose the color that is checked here.
        const auto picture = ReadPvr(PvrFile(format, width, height, any, IsPremultiplied), name);
        ASSERT_TRUE(picture) << picture.Fault();
        ExpectColor((*picture)->Read().At(x, y), color);
    }
}

TEST(PvrTest, BrokenFilesAreRefused) {
    using enum PvrFormat;
    // A side of 10 takes 3 blocks of 4 pixels, and 3 * 3 blocks of 8 bytes are 72.
    const std::string packed(72, 'x');
    const std::string whole = PvrFile(ETC2_RGB, 10, 10, packed);
    std::string longNote = whole;
    // The last of the header's 13 numbers, at byte 48, is the length of the note between header
    // and pixels.
    longNote.replace(48, 4, "\xFF\xFF\xFF\xFF");
    const struct {
        const char* Name;
        std::string File;
    } bad[] = {
        {"another byte order", "\3RVP" + whole.substr(4)},
        {"an unknown format", PvrFile(PvrFormat{9}, 10, 10, packed)},
        {"sides that its format can't have", PvrFile(PVRTC_4bpp_RGBA, 10, 10, packed)},
        {"a byte too few", whole.substr(0, whole.size() - 1)},
        {"a note longer than the file", longNote},
        {"far too large", PvrFile(ETC2_RGB, -1, -1, packed)},
        {"no size", PvrFile(ETC2_RGB, 0, 0, packed)},
        {"half a header", whole.substr(0, 40)},
        {"nothing", ""},
    };
    TestApp app;
    // The whole file has to load, or the refusals below would prove nothing about what was broken
    // in each.
    EXPECT_TRUE(ReadPvr(whole, "whole"));
    for (const auto& [name, file] : bad) EXPECT_FALSE(ReadPvr(file, name)) << name;
}

/// The gallery shows a drawing in these formats. A missing file is made anew from the drawing.
TEST(PvrTest, TheGallerysPackedPicturesShowTheirDrawing) {
    const struct {
        const char* File;
        PvrFormat Format;
        int BlockSide;
    } cases[] = {
        {"gallery/packed/bc7.pvr", PvrFormat::BC7, 4},
        {"gallery/packed/astc-6x6.pvr", PvrFormat::ASTC_6x6, 6},
        {"gallery/packed/astc-8x8.pvr", PvrFormat::ASTC_8x8, 8},
    };
    TestApp app;
    const auto drawing = DrawSvg(*Assets().Read("gallery/avatars/19-lantern.svg"), 1.6f);
    ASSERT_TRUE(drawing);
    for (const auto& [file, format, blockSide] : cases) {
        SCOPED_TRACE(file);
        // The failure doesn't end the test, so the new file is still compared with the drawing in
        // this run. The next run finds it and only compares. After a change to the drawing, delete
        // the files to have them packed again.
        if (!Assets().Exists(file)) {
            const std::string made = MakePvr(*drawing, format, blockSide);
            ASSERT_TRUE(Files().Write(Paths().Shipped / file, made));
            ADD_FAILURE() << "made anew: look at it, then keep it with the code";
        }
        const auto sprite = Assets().Get<Sprite>(file);
        // Both sides must match before the loop below, which uses one index for both pictures.
        ASSERT_EQ(sprite->NativeSize().X, drawing->Width);
        ASSERT_EQ(sprite->NativeSize().Y, drawing->Height);
        const Pixels shown = std::static_pointer_cast<const RenderTexture>(sprite->At(1).Texture)->Read();
        double difference = 0;
        for (std::size_t i = 0; i < shown.Colors.size(); ++i) {
            // Only red is compared, and only on average: a few pixels may be far off as long as
            // the mean stays below 12.
            difference += std::abs(
                static_cast<int>(shown.Colors[i] & 255) - static_cast<int>(drawing->Colors[i] & 255));
        }
        EXPECT_LT(difference / static_cast<double>(shown.Colors.size()), 12) << "of 255, on average";
    }
}

}  // namespace
}  // namespace engine
