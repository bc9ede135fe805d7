#include "engine/text/Label.h"

#include "engine/base/Utf8.h"
#include "engine/debug/Screenshot.h"
#include "engine/debug/TestApp.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/layout/LayoutPass.h"
#include "engine/scene/Template.h"
#include "engine/text/GlyphAtlas.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

class LabelTest : public testing::Test {
protected:
    LabelTest() { engine::Screen().Overlay = nullptr; }  // no status bar: all ink is the label's

    Node& Show(const std::string& content) {
        const auto page =
            ReadTemplate("<Node name='page'><Rect/><CanvasScaler/>" + content + "</Node>", "page");
        if (!page) throw std::runtime_error(page.Fault());
        return Instantiate(**page);
    }

    /// The box around all pixels that differ from the screen's first one.
    static Box InkOf(const Pixels& picture) {
        Vec2 min{1e9f, 1e9f}, max;
        for (int y = 0; y < picture.Height; ++y) {
            for (int x = 0; x < picture.Width; ++x) {
                if (picture.At(x, y) == picture.At(0, 0)) continue;
                const Vec2 pixel{static_cast<float>(x), static_cast<float>(y)};
                min = {std::min(min.X, pixel.X), std::min(min.Y, pixel.Y)};
                max = {std::max(max.X, pixel.X + 1), std::max(max.Y, pixel.Y + 1)};
            }
        }
        return Box::FromMinMax(min, max);
    }

    TestApp _app;
};

TEST_F(LabelTest, ItsBoundsAreWhereItIsDrawn) {
    Node& page = Show("<Node name='label'><Rect size='200 120'/><Label color='#FF0000'/></Node>");
    Label& label = *page.Find("label")->Get<Label>();
    const struct {
        const char* Name;
        const char* Text;
        TextStyle Style;
    } cases[] = {
        {"small", "Tap an arrow, and it leaves the field", {.Size = 10}},
        {"large", "Ag", {.Size = 60, .Align = TextAlign::Right | TextAlign::Bottom}},
        {"a change of markup", "<size=30>T</size>op", {.Align = TextAlign::Geometry | TextAlign::Top}},
        {"from another file", "مرحبا", {.Size = 40}},
    };
    for (const auto& [name, text, style] : cases) {
        SCOPED_TRACE(name);
        label.Text = text;  // plain writes are enough for a new picture
        static_cast<TextStyle&>(label) = style;
        _app.Step();
        const Box ink = InkOf(TakeScreenshot());
        const Box bounds = label.DrawnBounds();
        const Vec2 min = WorldToScreen((label.GetNode().ToWorld(bounds.Min())));
        const Vec2 max = WorldToScreen((label.GetNode().ToWorld(bounds.Max())));
        EXPECT_NEAR(ink.Min().X, min.X, 1.5);
        EXPECT_NEAR(ink.Min().Y, min.Y, 1.5);
        EXPECT_NEAR(ink.Max().X, max.X, 1.5);
        EXPECT_NEAR(ink.Max().Y, max.Y, 1.5);
    }
}

TEST_F(LabelTest, GroupsGiveItTheRoomItAsksFor) {
    Node& page = Show(R"(<Node name='column'><Rect size='120 0'/><Column/><SizeFitter height='preferred'/>
        <Node name='text'><Rect/><Label text='Some words that need several lines' lineHeight='20'/></Node>
        <Node name='row'><Rect/><Row/><Node name='short'><Rect/><Label text='Short'/></Node></Node></Node>)");
    Label& text = *page.Find("column/text")->Get<Label>();
    Label& inRow = *page.Find("column/row/short")->Get<Label>();
    _app.Step();
    ASSERT_GT(text.Lines().size(), 1u);
    EXPECT_FLOAT_EQ(text.RectNow().Height(), 20 * static_cast<float>(text.Lines().size()));
    EXPECT_EQ(inRow.Lines().size(), 1u);
    EXPECT_FLOAT_EQ(inRow.RectNow().Width(), inRow.PreferredWidth());

    // Answers count in the next line; places follow with the layout, which can be had at once, too.
    text.Text = "Short";
    EXPECT_EQ(text.Lines().size(), 1u);
    EXPECT_FLOAT_EQ(text.PreferredHeight(), 20);
    EXPECT_FLOAT_EQ(text.Measure("Some words that need several lines", 1000).Size.Y, 20);
    LayOutNow(text.RectNow());
    EXPECT_FLOAT_EQ(text.RectNow().Height(), 20);
}

// More characters than the atlas can hold, as a player's language may bring in an hour.
TEST_F(LabelTest, AFullAtlasStartsAnew) {
    const auto font = Assets().Get<Font>("fonts/bold");
    GlyphDrawing large{GrayPicture(500, 500), {0, 0, 1, 1}};
    const std::uint32_t version = Glyphs().Version();
    for (std::uint32_t glyph = 0; glyph < 100; ++glyph) Glyphs().Add({1, glyph}, large);
    EXPECT_GT(Glyphs().Version(), version);
    EXPECT_FALSE(Glyphs().Has({1, 0}));
    EXPECT_TRUE(Glyphs().Has({1, 99}));
    const GlyphAtlas::Entry letter = Glyphs().Get(font->Main(), font->Main().GlyphOf('Q'));
    EXPECT_LE(letter.Picture.Max().Y, 1);
}

// The first of its glyphs are gone when the last ones find room, and the new atlas grows while they come
// back.
TEST_F(LabelTest, ALongTextAcrossTheEndOfTheAtlasShowsItsGlyphs) {
    Node& page = Show("<Node name='text'><Rect size='360 600'/><Label size='14' color='#FF0000'/></Node>");
    Label& label = *page.Find("text")->Get<Label>();
    label.Font = Assets().Get<Font>("fonts/bold");
    std::string text;
    std::size_t count = 0;
    char32_t next = 0x4E00;
    const auto addUntil = [&](std::size_t wanted) {
        for (; count < wanted; ++next) {
            if (label.Font->Shape({&next, 1}, false).front().Glyph == 0) continue;
            text += ToUtf8({&next, 1});
            ++count;
        }
    };
    std::uint32_t large = 0;
    const auto add = [&] {
        Glyphs().Add({1, large}, {GrayPicture(500, 500), {0, 0, 1, 1}});
        return large++;
    };
    for (std::size_t length = 230; length < 280; length += 10) {
        SCOPED_TRACE(length);
        addUntil(length);
        label.Text = text;
        _app.Step();
        const Pixels expected = TakeScreenshot();

        const std::uint32_t first = add();
        while (Glyphs().Has({1, first})) add();
        for (int i = 0; i < 31; ++i) add();  // now it is full but for a row of letters
        const std::uint32_t version = Glyphs().Version();
        _app.Step();
        const Pixels shown = TakeScreenshot();
        EXPECT_GT(Glyphs().Version(), version) << "the text has begun it anew";
        EXPECT_TRUE(shown.Colors == expected.Colors);
    }
}

}  // namespace
}  // namespace engine
