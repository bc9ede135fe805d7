#include "core/RegisterTypes.h"
#include "core/pictures/PvrImage.h"
#include "core/pictures/PvrPixels.h"
#include "core/serializer/Bytes.h"
#include "engine/assets/Assets.h"
#include "engine/base/Random.h"
#include "engine/data/Files.h"
#include "engine/data/Paths.h"
#include "engine/debug/Screenshot.h"
#include "engine/debug/TestApp.h"
#include "engine/draw/Image.h"
#include "engine/draw/Pixels.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Sprite.h"
#include "engine/layout/CanvasScaler.h"
#include "engine/scene/Scenes.h"
#include "tests/core/pictures/PvrMaker.h"

#include <gtest/gtest.h>

#include <ctime>

namespace {

using core::PvrFormat;
using engine::TextureFormat;

/// Shows textures pixel for pixel in the lower left corner of the screen.
class PvrTest : public testing::Test {
protected:
    PvrTest() {
        engine::Screen().Overlay = nullptr;
        engine::Node& root = engine::Scenes().Top().Add("root");
        root.Add<engine::CanvasScaler>();
        _back = &root.Add("back").Add<engine::Image>();
        _view = &root.Add("view").Add<engine::TextureImage>();
        _back->RectNow().Anchors = {0, 0, 1, 1};
        _app.Step();
    }
    engine::Pixels Shown(
        const std::shared_ptr<const engine::Texture>& texture, engine::Color tint, engine::Color back) {
        _back->SetColor(back);
        _view->SetColor(tint);
        _view->SetTexture(texture);
        engine::Rect& rect = _view->RectNow();
        rect.Anchors = {0, 0, 0, 0};
        rect.Pivot = {0, 0};
        rect.SizeDelta = texture->Size() / 2;  // two pixels a unit
        return engine::TakeScreenshot().Part(0, 0, texture->Width(), texture->Height());
    }

    engine::TestApp _app{{.Device = "narrow"}};
    engine::Image* _back = nullptr;
    engine::TextureImage* _view = nullptr;
};

TEST_F(PvrTest, UnpackedPicturesLookAsTheCardShowsThem) {
    const struct {
        const char* Name;
        PvrFormat Format;
        TextureFormat OnCard;
        int BlockSide, BlockBytes;
    } cases[] = {
        {"ETC1", PvrFormat::ETC1, TextureFormat::Etc2, 4, 8},
        {"ETC2 with holes", PvrFormat::ETC2_RGB_A1, TextureFormat::Etc2Holes, 4, 8},
        {"ETC2 with alpha", PvrFormat::ETC2_RGBA, TextureFormat::Etc2Alpha, 4, 16},
        {"BC7", PvrFormat::BC7, TextureFormat::Bc7, 4, 16},
        {"ASTC 4x4", PvrFormat::ASTC_4x4, TextureFormat::Astc4x4, 4, 16},
        {"ASTC 5x5", PvrFormat::ASTC_5x5, TextureFormat::Astc5x5, 5, 16},
        {"ASTC 6x6", PvrFormat::ASTC_6x6, TextureFormat::Astc6x6, 6, 16},
        {"ASTC 8x8", PvrFormat::ASTC_8x8, TextureFormat::Astc8x8, 8, 16},
        {"ASTC 10x10", PvrFormat::ASTC_10x10, TextureFormat::Astc10x10, 10, 16},
        {"ASTC 12x12", PvrFormat::ASTC_12x12, TextureFormat::Astc12x12, 12, 16},
    };
    engine::RandomSource chance(7);
    for (const auto& [name, format, onCard, blockSide, blockBytes] : cases) {
        SCOPED_TRACE(name);
        if (!engine::Texture::IsKnown(onCard)) continue;
        // Any bytes; those without a meaning are replaced until each block has one.
        constexpr int blocks = 24;
        const int side = blocks * blockSide;
        std::string packed;
        while (packed.size() < static_cast<std::size_t>(blocks * blocks * blockBytes)) {
            std::string block;
            for (int i = 0; i < blockBytes; ++i) block += static_cast<char>(chance.Int(0, 256));
            // BC7 counts its ways of writing by the first bit that is set.
            if (format == PvrFormat::BC7) block[0] = static_cast<char>((block[0] | 1) << chance.Int(0, 8));
            const auto pixels = static_cast<std::uint32_t>(blockSide);
            if (core::UnpackPixels(format, pixels, pixels, block)) packed += block;
        }
        const auto length = static_cast<std::uint32_t>(side);
        ASSERT_EQ(core::PackedSize(format, length, length), packed.size());
        const std::string pixels = *core::UnpackPixels(format, length, length, packed);
        const auto texture = engine::Texture::FromRaw(onCard, side, side, packed);
        ASSERT_TRUE(texture) << texture.Fault();
        const engine::Pixels colors = Shown(*texture, {}, {0, 0, 0, 1});
        const engine::Pixels alphas = Shown(*texture, {0, 0, 0, 1}, {});  // what is left of white
        int wrong = 0;
        for (int i = 0; i < side * side && wrong < 5; ++i) {
            const auto* own = reinterpret_cast<const std::uint8_t*>(pixels.data()) + i * 4;
            const std::uint32_t color = colors.Colors[static_cast<std::size_t>(i)];
            const int card[4] = {static_cast<int>(color & 255),
                static_cast<int>(color >> 8 & 255),
                static_cast<int>(color >> 16 & 255),
                255 - static_cast<int>(alphas.Colors[static_cast<std::size_t>(i)] & 255)};
            for (int part = 0; part < 4; ++part) {
                if (std::abs(card[part] - own[part]) <= 1) continue;
                ++wrong;
                ADD_FAILURE() << "part " << part << " at " << i % side << ", " << i / side << ": card "
                              << card[part] << ", own " << static_cast<int>(own[part]);
            }
        }
    }
}

/// In seconds. What other threads and programs do doesn't count.
double ThisThreadsWork() {
    timespec now{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) / 1e9;
}

/// How long the main thread is busy with a picture, and what is seen of it when.
TEST_F(PvrTest, NoFrameWaitsForALargePicture) {
    constexpr std::uint32_t side = 2048;
    const auto file = [](PvrFormat format, std::uint32_t flags, const std::string& block) {
        std::string pvr = "PVR\3";
        core::AppendNumber(pvr, flags);
        core::AppendNumber(pvr, format);
        for (const std::uint32_t number : {0u, 0u, side, side, 1u, 1u, 1u, 1u, 0u})
            core::AppendNumber(pvr, number);
        while (pvr.size() < 52 + *core::PackedSize(format, side, side)) pvr += block;
        return pvr;
    };
    const std::string red = std::string("\0\0\0\0\0\xFC\0\xFC", 8);                  // PVRTC
    const std::string white = "\xFC\xFD" + std::string(14, '\xFF');                  // ASTC, a plain block
    const std::string faint = "\xFC\xFD" + std::string(12, '\xFF') + '\0' + '\x80';  // the same, half seen
    const std::string broken(16, '\0');
    constexpr std::uint32_t isPremultiplied = 2, noFlags = 0;
    const bool knowsAstc = engine::Texture::IsKnown(TextureFormat::Astc8x8);
    const struct {
        const char* Name;
        std::string File;
        bool IsThereAtOnce;
        std::uint32_t Color;  // over blue
    } cases[] = {
        {"no card knows it", file(PvrFormat::PVRTC_4bpp_RGBA, noFlags, red), false, 0xFF0000FF},
        {"the card may know it", file(PvrFormat::ASTC_8x8, isPremultiplied, white), knowsAstc, 0xFFFFFFFF},
        {"nobody knows yet whether it is opaque",
            file(PvrFormat::ASTC_8x8, noFlags, white),
            false,
            0xFFFFFFFF},
        {"it isn't", file(PvrFormat::ASTC_8x8, noFlags, faint), false, 0xFFFF8080},
        {"blocks without a meaning", file(PvrFormat::BC7, noFlags, broken), false, 0xFFFF0000},
    };
    for (const auto& [name, file, isThereAtOnce, color] : cases) {
        SCOPED_TRACE(name);
        const double before = ThisThreadsWork();
        const auto picture = core::ReadPvr(file);
        const double busy = ThisThreadsWork() - before;
        ASSERT_TRUE(picture) << picture.Fault();
        EXPECT_LT(busy, 0.016);
        EXPECT_EQ((*picture)->Size(), engine::Vec2(side, side));
        const auto shown = [&] { return Shown(*picture, {}, {0, 0, 1, 1}).At(100, 100); };
        EXPECT_EQ(shown(), isThereAtOnce ? color : 0xFFFF0000);
        _app.Step();
        _app.Step();
        EXPECT_EQ(shown(), color);
    }
}

/// The gallery shows a drawing in these formats. A missing file is made anew from the drawing.
TEST_F(PvrTest, TheGallerysPackedPicturesShowTheirDrawing) {
    core::RegisterTypes();
    const auto drawing = engine::DrawSvg(*engine::Assets().Read("avatars/19-lantern.svg"), 1.6f);
    ASSERT_TRUE(drawing);
    const struct {
        const char* File;
        PvrFormat Format;
        int BlockSide;
    } cases[] = {
        {"gallery/packed/bc7.pvr", PvrFormat::BC7, 4},
        {"gallery/packed/astc-6x6.pvr", PvrFormat::ASTC_6x6, 6},
        {"gallery/packed/astc-8x8.pvr", PvrFormat::ASTC_8x8, 8},
    };
    for (const auto& [file, format, blockSide] : cases) {
        SCOPED_TRACE(file);
        if (!engine::Assets().Exists(file)) {
            const std::string made = MakePvr(*drawing, format, blockSide);
            ASSERT_TRUE(engine::Files().Write(engine::Paths().Shipped / file, made));
            ADD_FAILURE() << "made anew: look at it, then keep it with the code";
        }
        const auto sprite = engine::Assets().Get<engine::Sprite>(file);
        ASSERT_EQ(sprite->NativeSize(), engine::Vec2(drawing->Width, drawing->Height));
        _app.Step();  // a card that doesn't know the format gets it from a worker
        _app.Step();
        const engine::Pixels shown = Shown(sprite->At(1).Texture, {}, {0, 0, 0, 1});
        double difference = 0;
        for (int y = 0; y < shown.Height; ++y) {
            for (int x = 0; x < shown.Width; ++x) {
                difference += std::abs(
                    static_cast<int>(shown.At(x, y) & 255) - static_cast<int>(drawing->At(x, y) & 255));
            }
        }
        EXPECT_LT(difference / (shown.Width * shown.Height), 12) << "of 255, on average";
    }
}

}  // namespace
