#pragma once

#include "engine/base/EnumNames.h"
#include "engine/data/Fields.h"
#include "engine/text/Font.h"
#include "engine/text/Markup.h"
#include "engine/text/PlacedText.h"

#include <limits>
#include <string_view>
#include <vector>

namespace engine {

/// How text is aligned: one of the first six values and one of the others, such as `middle|center`. The
/// defaults are left and middle.
enum class TextAlign : unsigned {
    Left = 1 << 0,
    Center = 1 << 1,
    Right = 1 << 2,
    Justified = 1 << 3,  // stretched to both edges, except for the last line of a paragraph
    Flush = 1 << 4,      // stretched to both edges, with the last line, too
    Geometry = 1 << 5,   // centers what is drawn, not the room that the letters take
    Top = 1 << 6,
    Middle = 1 << 7,
    Bottom = 1 << 8,
    Baseline = 1 << 9,  // the first baseline is at the middle of the box
    Midline = 1 << 10,  // the middle of what is drawn is at the middle of the box
    Capline = 1 << 11,  // the middle of the first line's capitals is at the middle of the box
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

// The width of a box in which no line is broken.
constexpr float Unlimited = std::numeric_limits<float>::infinity();

/// What happens to text that is too large for its box.
enum class TextOverflow { RunOver, Cut, Ellipsis };
InCamelCase Names(TextOverflow);

/// The range of font sizes for `AutoSize`. It is off if `Max` is 0.
struct SizeRange {
    float Min = 0;
    float Max = 0;
    explicit operator bool() const { return Max > 0; }
    bool operator==(const SizeRange&) const = default;
};
template <>
struct ValueTypeOf<SizeRange> : FloatsType<SizeRange> {};

/// How a text looks and breaks. Lengths are in units.
struct TextStyle {
    float Size = 17;
    float LineHeight = 0;  // for the font size `Size`; 0 for the font's own line height
    SizeRange AutoSize;    // if set, the largest size that fits is used in place of `Size`
    TextAlign Align = TextAlign::Left | TextAlign::Middle;
    TextOverflow Overflow = TextOverflow::RunOver;
    bool Wrap = true;
    Edges Margins;
    float CharSpacing = 0;  // in hundredths of the font size, as is `LineSpacing`
    float LineSpacing = 0;
    bool Markup = true;       // false for names that come from players or servers
    bool EvenDigits = false;  // all digits have the same width: for counters and timers
    // Makes lines about equally long, so that no word is alone. Centered text always has such lines.
    bool EvenLines = false;
    bool RightToLeft = false;  // lines begin at the right; words run in the direction of their letters
    bool operator==(const TextStyle&) const = default;
};

/// A text and its glyphs, which can be broken into lines of any width. Doesn't need nodes or drawing. The
/// font must outlive it.
class TextLayout {
public:
    TextLayout() = default;
    TextLayout(std::string_view text, const Font& font, const TextStyle& style);

    /// The size of the text in lines of at most this width, with margins. Uses the largest size of
    /// `AutoSize`.
    TextMeasure Measure(float maxWidth) const;
    /// Places the text in a box, in the space of that box.
    PlacedText Place(Box box) const;

    const CharacterLook& Look(std::uint32_t look) const { return _text.Looks[look]; }
    /// Characters that no file of the font has.
    const std::u32string& Missing() const { return _missing; }

private:
    // All lengths here are multiples of the font size. So glyphs are shaped only once for all sizes.
    struct Letter : ShapedGlyph {
        float Scale = 1;
        std::uint32_t Look = 0;
    };
    struct Row {
        std::size_t First = 0;
        std::size_t End = 0;
        float Width = 0;
        float Scale = 1;  // the scale of the line's largest letter
        bool EndsParagraph = false;
        bool CutsWord = false;
        bool IsShortened = false;
    };

    void Shape(const Font& font);
    char32_t CharacterOf(const Letter& glyph) const { return _text.Characters[glyph.Character]; }
    std::vector<Row> Break(float width, bool atClauses = false) const;
    /// Breaks the text into as few lines as `Break` does, but of about the same length: centered text with a
    /// single word in its last line looks unfinished. Chinese, whose words have no spaces between them, is
    /// broken at its marks if it then needs no more lines.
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
