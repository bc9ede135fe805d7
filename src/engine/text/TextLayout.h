#pragma once

#include "engine/base/EnumNames.h"
#include "engine/data/Fields.h"
#include "engine/text/Font.h"
#include "engine/text/Markup.h"
#include "engine/text/PlacedText.h"

#include <limits>
#include <memory>
#include <string_view>
#include <vector>

namespace engine {

/// One of the first six and one of the others: `middle|center`. Left and middle where one is missing.
enum class TextAlign : unsigned {
    Left = 1 << 0,
    Center = 1 << 1,
    Right = 1 << 2,
    Justified = 1 << 3,  // both edges, but not a paragraph's last line
    Flush = 1 << 4,      // the last one, too
    Geometry = 1 << 5,   // what is drawn stands in the centre, whatever room the letters take
    Top = 1 << 6,
    Middle = 1 << 7,
    Bottom = 1 << 8,
    Baseline = 1 << 9,  // the first line stands on the box's middle
    Midline = 1 << 10,  // what is drawn has its middle there
    Capline = 1 << 11,  // the first line's capitals have it there
};
constexpr auto Names(TextAlign) {
    return std::array{
        Named{TextAlign::Left, "left"},
        Named{TextAlign::Center, "center"},
        Named{TextAlign::Right, "right"},
        Named{TextAlign::Justified, "justified"},
        Named{TextAlign::Flush, "flush"},
        Named{TextAlign::Geometry, "geometry"},
        Named{TextAlign::Top, "top"},
        Named{TextAlign::Middle, "middle"},
        Named{TextAlign::Bottom, "bottom"},
        Named{TextAlign::Baseline, "baseline"},
        Named{TextAlign::Midline, "midline"},
        Named{TextAlign::Capline, "capline"},
    };
}
constexpr bool AreFlags(TextAlign) {
    return true;
}
constexpr TextAlign operator|(TextAlign a, TextAlign b) {
    return static_cast<TextAlign>(static_cast<unsigned>(a) | static_cast<unsigned>(b));
}
constexpr bool Has(TextAlign align, TextAlign part) {
    return (static_cast<unsigned>(align) & static_cast<unsigned>(part)) != 0;
}

constexpr float Unlimited = std::numeric_limits<float>::infinity();  // the width of a box that breaks no line

/// What becomes of text that its box can't hold.
enum class TextOverflow { RunOver, Cut, Ellipsis };
InCamelCase Names(TextOverflow);

/// The font sizes to choose from; off while Max is 0.
struct SizeRange {
    float Min = 0;
    float Max = 0;
    explicit operator bool() const { return Max > 0; }
    bool operator==(const SizeRange&) const = default;
};
template <>
struct ValueTypeOf<SizeRange> : FloatsType<SizeRange> {};

/// How a text is set. Lengths are units.
struct TextStyle {
    float Size = 17;
    float LineHeight = 0;  // for that size; 0: the font's own
    SizeRange AutoSize;    // the largest that fits its box, in place of Size
    TextAlign Align = TextAlign::Left | TextAlign::Middle;
    TextOverflow Overflow = TextOverflow::RunOver;
    bool Wrap = true;
    Edges Margins;
    float CharSpacing = 0;  // hundredths of the size, as the next one
    float LineSpacing = 0;
    bool Markup = true;        // off for names that come from players or servers
    bool EvenDigits = false;   // for counters and timers
    bool EvenLines = false;    // about equally long, as centered ones always are: no word is left alone
    bool RightToLeft = false;  // lines begin at the right; words run as their letters want
    bool operator==(const TextStyle&) const = default;
};

/// A text with its glyphs, from which lines are made for any width. Knows nothing of nodes or drawing.
/// The font must outlive it.
class TextLayout {
public:
    TextLayout() = default;
    TextLayout(std::string_view text, const Font& font, const TextStyle& style);

    /// The room it takes in lines of at most that width, margins included. With AutoSize, at its largest.
    TextMeasure Measure(float maxWidth) const;
    /// The text as it stands in the box, in the box's space (y up).
    PlacedText Place(Box box) const;

    const CharacterLook& Look(std::uint32_t look) const { return _text.Looks[look]; }
    /// Characters that no file of the font has.
    const std::u32string& Missing() const { return _missing; }

private:
    // In here all lengths are shares of the font size, so that one shaping serves every size.
    struct Letter : ShapedGlyph {
        float Scale = 1;
        std::uint32_t Look = 0;
    };
    struct Row {
        std::size_t First = 0;
        std::size_t End = 0;
        float Width = 0;
        float Scale = 1;  // of its largest letter
        bool EndsParagraph = false;
        bool CutsWord = false;
        bool IsShortened = false;
    };

    void Shape(const Font& font);
    char32_t CharacterOf(const Letter& glyph) const { return _text.Characters[glyph.Character]; }
    std::vector<Row> Break(float width) const;
    /// In as few lines, but of about the same length: centered text with one word below looks unfinished.
    std::vector<Row> BreakEvenly(float width) const;
    Row MakeRow(std::size_t first, std::size_t end) const;
    std::size_t VisibleEnd(std::size_t first, std::size_t end) const;
    float WidthOf(const std::vector<Letter>& glyphs) const;
    float HeightOf(const std::vector<Row>& rows) const;
    TextLine LineOf(const Row& row, float size) const;
    bool Fits(Vec2 box, float size) const;
    float FittingSize(Vec2 box) const;
    void Shorten(std::vector<Row>& rows, Vec2 box) const;
    std::vector<Letter> Shown(const Row& row, float width) const;
    void PlaceRow(PlacedText& placed, const Row& row, Box box, float top) const;

    TextStyle _style;
    MarkedText _text;
    std::vector<Letter> _glyphs;
    std::vector<Letter> _ellipsis;
    std::u32string _missing;
    float _ascent = 0, _descent = 0, _lineHeight = 0, _capHeight = 0, _spaceWidth = 0;
};

}  // namespace engine
