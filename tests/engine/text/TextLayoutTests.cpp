#include "engine/text/TextLayout.h"

#include "engine/base/Utf8.h"
#include "engine/debug/TestApp.h"

#include <gtest/gtest.h>

#include <set>

namespace engine {
namespace {

class TextLayoutTest : public testing::Test {
protected:
    TestApp _app;
    std::shared_ptr<const Font> _font = Assets().Get<Font>("fonts/default");

    TextLayout LayOut(std::string_view text, const TextStyle& style = {}) { return {text, *_font, style}; }
    float WidthOf(std::string_view text) { return LayOut(text).Measure(1e6f).Size.X; }

    /// The text of each line, as one would read it, with a mark between them.
    std::string Lines(std::string_view text, float width, const TextStyle& style = {}) {
        const std::u32string characters = style.Markup ? ReadMarkup(text).Characters : FromUtf8(text);
        std::string lines;
        std::size_t next = 0;
        for (const TextLine& line : LayOut(text, style).Measure(width).Lines) {
            EXPECT_EQ(line.First, next) << "lines follow one another";
            next = line.First + line.Count;
            lines += ToUtf8(characters.substr(line.First, line.Count)) + '|';
        }
        EXPECT_EQ(next, characters.size());
        return lines;
    }
    /// What stands in the box, from left to right.
    std::string Shown(std::string_view text, Box box, const TextStyle& style) {
        const std::u32string characters = ReadMarkup(text).Characters;
        const std::uint32_t dots = _font->Shape(U"…", false)[0].Glyph;
        std::string shown;
        for (const PlacedGlyph& glyph : LayOut(text, style).Place(box).Glyphs) {
            AppendUtf8(shown, glyph.Glyph == dots ? U'…' : characters[glyph.Character]);
        }
        return shown;
    }
};

TEST_F(TextLayoutTest, LinesEndWhereReadersExpectIt) {
    const struct {
        const char* Name;
        const char* Text;
        const char* Widest;  // the line is as wide as this
        const char* Lines;
    } cases[] = {
        {"nothing", "", "ab", ""},
        {"fits exactly", "one two", "one two", "one two|"},
        {"at a space, which hangs over", "one two three", "one two", "one two |three|"},
        {"several spaces", "one   two", "one", "one   |two|"},
        {"a given break", "one\ntwo", "one two", "one\n|two|"},
        {"a break at the end opens a line", "one\n", "one", "one\n||"},
        {"a long word is cut", "aaaaaaa", "aaaa", "aaaa|aaa|"},
        {"but only if it must", "a abcabc", "abcabc", "a |abcabc|"},
        {"after a hyphen", "well-known", "well-kno", "well-|known|"},
        {"never behind a minus", "it was -5", "it was -", "it was |-5|"},
        {"never at a hard space", "in 5\u00A0km", "5\u00A0km", "in |5\u00A0km|"},
        {"never before a small Japanese letter", "トロフィー", "トロフ", "トロ|フィー|"},
        {"markup takes no room", "<b></b>one <color=#FF0000>two</color>", "one", "one |two|"},
    };
    for (const auto& [name, text, widest, lines] : cases) {
        SCOPED_TRACE(name);
        EXPECT_EQ(Lines(text, WidthOf(widest)), lines);
    }
}

TEST_F(TextLayoutTest, LinesAreAboutEquallyLongIfCenteredOrAsked) {
    const Box box{0, 0, WidthOf("one two three"), 100};
    const auto first = [&](const TextStyle& style) {
        return LayOut("one two three four", style).Place(box).Lines.at(0).Count;
    };
    EXPECT_EQ(first({.Align = TextAlign::Left}), std::string_view("one two three ").size());
    EXPECT_EQ(first({.Align = TextAlign::Center}), std::string_view("one two ").size());
    EXPECT_EQ(first({.EvenLines = true}), std::string_view("one two ").size());

    const TextLayout chinese = LayOut("锦标赛没有回应。稍等片刻，再试一次。", {.EvenLines = true});
    const Box wide{0, 0, WidthOf("锦标赛没有回应。稍等片刻"), 100};
    EXPECT_EQ(chinese.Place(wide).Lines.at(0).Count, FromUtf8("锦标赛没有回应。").size()) << "a word was cut";
}

TEST_F(TextLayoutTest, HeightsFollowTheStyle) {
    const float own = _font->Main().Ascent + _font->Main().Descent + _font->Main().LineGap;
    const struct {
        const char* Name;
        const char* Text;
        TextStyle Style;
        float Height;
    } cases[] = {
        {"the font's own", "Ag", {.Size = 20}, 20 * own},
        {"given", "Ag", {.Size = 20, .LineHeight = 26}, 26},
        {"two lines with space between", "A\nB", {.Size = 20, .LineHeight = 26, .LineSpacing = 10}, 54},
        {"a larger word", "A <size=40>B</size>\nC", {.Size = 20, .LineHeight = 26}, 78},
        {"a line that is still empty", "A\n", {.Size = 20, .LineHeight = 26}, 52},
        {"margins", "A", {.Size = 20, .LineHeight = 26, .Margins = {0, 0, 3, 4}}, 33},
        {"the largest size to choose from", "A", {.Size = 20, .LineHeight = 26, .AutoSize = {5, 10}}, 13},
    };
    for (const auto& [name, text, style, height] : cases) {
        SCOPED_TRACE(name);
        EXPECT_NEAR(LayOut(text, style).Measure(1000).Size.Y, height, 0.01);
    }
}

TEST_F(TextLayoutTest, AligningMovesLinesInTheirBox) {
    using enum TextAlign;
    const Box box{-50, -40, 200, 100};
    const float width = WidthOf("AHA");
    const float ascent = (30 + 20 * (_font->Main().Ascent - _font->Main().Descent)) / 2;
    const float capitals = 20 * _font->Main().CapHeight;
    const struct {
        const char* Name;
        TextAlign Align;
        float Left;
        float Top;
    } cases[] = {
        {"left top", Left | Top, -50, 60},
        {"center middle", Center | Middle, 50 - width * 20 / 17 / 2, 25},
        {"right bottom", Right | Bottom, 150 - width * 20 / 17, -10},
        {"baseline", Left | Baseline, -50, 10 + ascent},
        {"capline", Left | Capline, -50, 10 + ascent - capitals / 2},
        {"midline", Left | Midline, -50, 10 + ascent - capitals / 2},  // capitals alone
        {"what isn't said is left and middle", Top, -50, 60},
        {"likewise", Center, 50 - width * 20 / 17 / 2, 25},
    };
    for (const auto& [name, align, left, top] : cases) {
        SCOPED_TRACE(name);
        const PlacedText placed = LayOut("AHA", {.Size = 20, .LineHeight = 30, .Align = align}).Place(box);
        ASSERT_EQ(placed.Lines.size(), 1u);
        EXPECT_NEAR(placed.Lines[0].Left, left, 0.02);
        EXPECT_NEAR(placed.Lines[0].Top, top, 0.02);
    }

    const float room = WidthOf("some words") + 3;
    const auto rightEdges = [&](TextAlign align) {
        std::vector<float> edges;
        const PlacedText placed =
            LayOut("some words in\ntwo lines", {.Align = align}).Place({0, 0, room, 200});
        for (const PlacedLine& line : placed.Lines) {
            edges.push_back(placed.Glyphs[line.FirstGlyph + line.GlyphCount - 1].Right);
        }
        return edges;
    };
    // "some words", "in", "two lines": a line that is stretched ends at the box's edge.
    const std::vector<float> justified = rightEdges(Justified), flush = rightEdges(Flush);
    ASSERT_EQ(flush.size(), 3u);
    for (const float edge : flush) EXPECT_NEAR(edge, room, 0.02);
    EXPECT_NEAR(justified[0], room, 0.02);
    EXPECT_LT(justified[1], room / 2) << "a paragraph's last line stays as it is";
}

TEST_F(TextLayoutTest, MeasuringEqualsPlacing) {
    const char* text =
        "A calm puzzle: <b>tap an arrow</b>, and it leaves <size=24>the field</size>.\n\nOne more";
    for (const float width : {60.0f, 123.4f, 400.0f}) {
        SCOPED_TRACE(width);
        const TextLayout layout = LayOut(text, {.CharSpacing = 3, .LineSpacing = 20});
        const TextMeasure measure = layout.Measure(width);
        // A box made to measure holds the same lines.
        const PlacedText placed = layout.Place({0, 0, measure.Size.X, measure.Size.Y});
        ASSERT_EQ(placed.Lines.size(), measure.Lines.size());
        for (std::size_t i = 0; i < placed.Lines.size(); ++i) {
            const PlacedLine& line = placed.Lines[i];
            EXPECT_EQ(line.Count, measure.Lines[i].Count);
            EXPECT_NEAR(line.Width, measure.Lines[i].Width, 0.01);
            if (line.GlyphCount > 0) {
                const PlacedGlyph& last = placed.Glyphs[line.FirstGlyph + line.GlyphCount - 1];
                EXPECT_NEAR(last.Right - line.Left, line.Width, 0.01);
            }
        }
        EXPECT_NEAR(placed.Lines.front().Top, measure.Size.Y, 0.01);
        EXPECT_NEAR(placed.Lines.back().Top - placed.Lines.back().Height, 0, 0.01);
    }
}

TEST_F(TextLayoutTest, AutoSizeTakesTheLargestThatFits) {
    const TextStyle style{.LineHeight = 17, .AutoSize = {8, 30}};
    const auto size = [&](const char* text, Vec2 box) { return LayOut(text, style).Place({{}, box}).Size; };
    const float unit = WidthOf("Congratulations") / 17;  // wide for each unit of size
    EXPECT_EQ(size("Hi", {500, 500}), 30);
    EXPECT_NEAR(size("Congratulations", {unit * 20, 500}), 20, 0.1) << "no word is cut";
    EXPECT_NEAR(size("Hi", {500, 12}), 12, 0.1) << "nor too high";
    EXPECT_EQ(size("Congratulations", {5, 5}), 8);
    // In two lines it may be larger than in one.
    EXPECT_GT(size("Congratulations Congratulations", {unit * 20, 500}), 19);
    // Down to nothing, in a panel that is still closed.
    const TextStyle shrinking{.AutoSize = {0, 30}, .Align = TextAlign::Center | TextAlign::Middle};
    EXPECT_LT(LayOut("one\ntwo", shrinking).Place({}).Size, 0.1f);
}

TEST_F(TextLayoutTest, InABoxWithoutEndItIsFoundSoon) {
    const float size =
        LayOut("a\nb", {.AutoSize = {1, 1e8f}, .Align = TextAlign::Center}).Place({0, 0, 1e7f, 1e7f}).Size;
    EXPECT_GT(size, 1e6f);
    EXPECT_LT(size, 1e7f);
    (void)LayOut("a\nb", {.Align = TextAlign::Center}).Place({0, 0, 1e9f, 10});
}

TEST_F(TextLayoutTest, WhatHasNoRoomIsCutOrDotted) {
    const Box line{0, 0, WidthOf("one two"), 20};
    const auto style = [](TextOverflow overflow, bool wrap, bool isRightToLeft = false) {
        return TextStyle{.LineHeight = 20, .Overflow = overflow, .Wrap = wrap, .RightToLeft = isRightToLeft};
    };
    EXPECT_EQ(Shown("one two three", line, style(TextOverflow::RunOver, false)), "one two three");
    EXPECT_EQ(Shown("one two three", line, style(TextOverflow::Cut, false)), "one two");
    EXPECT_EQ(Shown("one two three", line, style(TextOverflow::Ellipsis, false)), "one t…");
    EXPECT_EQ(Shown("one two three", line, style(TextOverflow::Ellipsis, true)), "one t…");
    EXPECT_EQ(Shown("one two", line, style(TextOverflow::Ellipsis, true)), "one two");
    EXPECT_EQ(Shown("one two three", line, style(TextOverflow::Ellipsis, false, true)), "…one t");
}

TEST_F(TextLayoutTest, EachScriptIsSeenInItsOwnOrder) {
    const struct {
        const char *Name, *Text, *Seen;
        bool IsFromRight = true;
        float Width = 500;
    } cases[] = {
        {"from the right", "بيت", "تيب"},
        {"lam and alef become one", "سلام", "ملس"},
        {"numbers read from the left", "ب 120", "120 ب"},
        {"Latin words stay in order", "ب Fletch work ب", "ب Fletch work ب"},
        {"also when their line ends", "ب Fletch work", "Fletch بwork", true, 75},
        {"brackets open towards the text", "(ب)", ")ب("},
        {"lines stay in their order", "بي\n\nت", "يبت"},
        {"tags stay around their letters", "ب<color=#FF0000>ي</color>ت", "تيب"},
        {"in the middle of an English line", "Ann & محمد!", "Ann & دمحم!", false},
        {"around a bold word", "one <b>two</b> three", "one two three", false},
        {"a name with a sign that ends a paragraph", "Ida\u2029Bell", "IdaBell"},
        {"a name that was cut within a letter", "بيت\xD8", "تيب"},
    };
    for (const auto& [name, text, seen, isFromRight, width] : cases) {
        EXPECT_EQ(Shown(text, {0, 0, width, 500}, {.RightToLeft = isFromRight}), seen) << name;
    }
}

TEST_F(TextLayoutTest, ArabicLettersTakeTheFormOfTheirPlace) {
    const auto glyphs = [&](std::string_view text) {
        std::vector<std::uint32_t> all;
        for (const PlacedGlyph& glyph : LayOut(text, {.RightToLeft = true}).Place({0, 0, 500, 50}).Glyphs) {
            all.push_back(glyph.Glyph);
        }
        return all;
    };
    // Seen with two dots, in Pashto: Unicode has no presentation forms of it.
    for (const char* letter : {"ب", "ښ"}) {
        const std::string word = std::string(letter) + letter + letter;
        const std::vector<std::uint32_t> forms = glyphs(word);
        ASSERT_EQ(forms.size(), 3u);
        EXPECT_EQ((std::set<std::uint32_t>{forms[0], forms[1], forms[2], glyphs(letter)[0]}).size(), 4u);
    }
}

TEST_F(TextLayoutTest, AnAccentThatIsACharacterOfItsOwnIsDrawn) {
    const auto glyphsOf = [&](std::u32string_view text) {
        std::vector<std::uint32_t> glyphs;
        for (const ShapedGlyph& glyph : _font->Shape(text, false)) glyphs.push_back(glyph.Glyph);
        return glyphs;
    };
    EXPECT_EQ(glyphsOf(U"Jose\u0301"), glyphsOf(U"Jos\u00E9"));
    EXPECT_EQ(glyphsOf(U"Vie\u0323\u0302t"), glyphsOf(U"Vi\u1EC7t"));
}

TEST_F(TextLayoutTest, EvenDigitsAreEquallyWide) {
    const auto width = [&](const char* text, bool isEven) {
        return LayOut(text, {.EvenDigits = isEven}).Measure(1e6f).Size.X;
    };
    EXPECT_NE(width("111", false), width("000", false));
    EXPECT_EQ(width("11:11", true), width("08:49", true));
}

TEST_F(TextLayoutTest, MarkupIsReadAndTheRestIsText) {
    const struct {
        const char* Text;
        const char* Shown;
    } cases[] = {
        {"<color=#FF0000>a</color>b", "ab"},
        {"<size=20><b><i>a</i></b></size><alpha=#80>b", "ab"},
        {"a < b > c", "a < b > c"},
        {"<u>a</u>", "<u>a</u>"},
        {"<color=red>a</color>", "<color=red>a</color>"},
        {"<size=-1>a<size=1e9>", "<size=-1>a<size=1e9>"},
        {"<<b>>", "<>"},
        {"<", "<"},
        {"\xFF\xC3", "\uFFFD\uFFFD"},
    };
    for (const auto& [text, shown] : cases) EXPECT_EQ(ToUtf8(ReadMarkup(text).Characters), shown);

    const MarkedText marked = ReadMarkup("a<color=#FF0000>b<b>c</color>d</b>e<alpha=#33>f");
    const auto look = [&](std::size_t i) { return marked.Looks[marked.LookOf[i]]; };
    EXPECT_EQ(look(1).Color, Color::FromHex("#FF0000"));
    EXPECT_TRUE(look(2).IsBold && look(2).Color);
    EXPECT_TRUE(look(3).IsBold && !look(3).Color) << "tags may close in any order";
    EXPECT_EQ(look(4), look(0));
    EXPECT_EQ(look(5).Alpha, 0.2f);
}

}  // namespace
}  // namespace engine
