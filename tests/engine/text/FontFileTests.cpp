#include "engine/DrawAhead.h"
#include "engine/base/Random.h"
#include "engine/data/Files.h"
#include "engine/data/Paths.h"
#include "engine/debug/TestApp.h"
#include "engine/text/Font.h"
#include "tests/TempFolder.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

void AddSquare(Outline& outline, Vec2 corner, float side, bool isClockwise = true) {
    const Vec2 up{0, side}, right{side, 0};
    outline.MoveTo(corner);
    outline.LineTo(corner + (isClockwise ? up : right));
    outline.LineTo(corner + up + right);
    outline.LineTo(corner + (isClockwise ? right : up));
    outline.Close();
}

TEST(DistanceField, TellsHowFarTheEdgeIs) {
    Outline ring, joined;
    AddSquare(ring, {8, 8}, 16);
    AddSquare(ring, {12, 12}, 8, false);
    AddSquare(joined, {8, 8}, 10);
    AddSquare(joined, {14, 8}, 10);  // the inner edges at 14 and 18 are none
    const struct {
        const char* Name;
        const Outline& Shape;
        int X, Y;
        float Distance;  // of the pixel's centre, inside positive
    } cases[] = {
        {"far outside", ring, 0, 16, -4},
        {"outside", ring, 6, 16, -1.5f},
        {"outside a corner", ring, 6, 6, -2.12f},
        {"in the ring", ring, 9, 16, 1.5f},
        {"in its hole", ring, 15, 16, -3.5f},
        {"where two parts overlap", joined, 14, 13, 4},
        {"beside the overlap", joined, 9, 13, 1.5f},
    };
    for (const auto& [name, shape, x, y, distance] : cases) {
        SCOPED_TRACE(name);
        const GrayPicture field = DistanceFieldOf(shape, {0, 0, 32, 32}, 4);
        EXPECT_NEAR((static_cast<float>(field.Row(y)[x]) / 127.5f - 1) * 4, distance, 0.05);
    }
}

// Packages bring fonts, too.
TEST(FontFile, BrokenFilesDoNoHarm) {
    TestApp app;
    EXPECT_THROW(FontFile("no font"), std::runtime_error);
    EXPECT_THROW(Assets().Get<Font>("fonts/README.md"), AssetError);
    const std::string whole = *Assets().Read("fonts/NotoSansThai-Regular.ttf");
    for (int attempt = 0; attempt < 100; ++attempt) {
        std::string bytes = whole.substr(0, attempt % 4 == 0 ? whole.size() / 2 : whole.size());
        for (int i = 0; i < 30; ++i) {
            bytes[Random().Next() % bytes.size()] = static_cast<char>(Random().Next());
        }
        try {
            const auto file = std::make_shared<const FontFile>(bytes);
            const Font font({file});
            for (const ShapedGlyph& glyph : font.Shape(U"ยินดีต้อนรับ", false)) file->Draw(glyph.Glyph);
        } catch (const std::runtime_error&) {
        }
    }
}

// The others stand in for a damaged one: nobody is kept out, and no letter is missing.
TEST(Font, GoesOnWithTheFilesThatAreLeft) {
    const Path real = [] {
        const TestApp app;
        return Paths().Shipped;
    }();
    for (const char* damaged : {"Manrope-SemiBold.ttf", "NotoSansThai-Regular.ttf"}) {
        for (const bool isCutShort : {true, false}) {
            SCOPED_TRACE(std::string(damaged) + (isCutShort ? " cut short" : " with other bytes"));
            const TempFolder own;
            std::filesystem::copy(real / "fonts", Path(own.Path()) / "fonts");
            TestApp app;
            Paths().Shipped = own.Path();
            const Path file = Path(own.Path()) / "fonts" / damaged;
            const std::string whole = *Files().Read(file);
            ASSERT_TRUE(Files().Write(file, isCutShort ? whole.substr(0, whole.size() / 2) : "no font"));
            const auto font = Assets().Get<Font>("fonts/default");
            for (const ShapedGlyph& glyph : font->Shape(U"Play ยินดี \u0645 \u5A77", false)) {
                EXPECT_NE(glyph.Glyph, 0u);
            }
            std::string fault;
            App::Current().Failed.Add(
                App::Current(), [&](const std::string&, const std::string& text) { fault = text; });
            const auto playing = std::make_shared<int>();
            DrawAhead(playing);
            app.Run(0.1);
            EXPECT_EQ(fault, "");
        }
    }
}

}  // namespace
}  // namespace engine
