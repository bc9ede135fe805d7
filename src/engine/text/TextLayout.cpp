#include "engine/text/TextLayout.h"

#include "engine/text/LineBreaks.h"
#include "engine/text/ReadingOrder.h"

#include <algorithm>
#include <numeric>
#include <span>

namespace engine {

namespace {

// How much a text may be too large for its box, in units, because of rounding.
constexpr float Tolerance = 0.01f;
constexpr float Finest = 1e-6f;     // the precision of the search for a width or font size, as a share of it
constexpr float LeastSize = 0.01f;  // the smallest font size, so that nothing is divided by 0

/// The box around all that the glyphs draw. Empty if they draw nothing.
Box InkOf(std::span<const PlacedGlyph> glyphs) {
    Vec2 min{Unlimited, Unlimited}, max = -min;
    for (const PlacedGlyph& glyph : glyphs) {
        const Box ink = glyph.File->InkOf(glyph.Glyph);
        if (ink.Width == 0) continue;
        const Vec2 from = glyph.Origin + ink.Min() * glyph.Size, to = glyph.Origin + ink.Max() * glyph.Size;
        min = {std::min(min.X, from.X), std::min(min.Y, from.Y)};
        max = {std::max(max.X, to.X), std::max(max.Y, to.Y)};
    }
    return min.X <= max.X ? Box::FromMinMax(min, max) : Box{};
}

/// Reverses the order of characters. Glyphs of the same character, such as a letter and its marks, keep their
/// order.
template <class Glyphs>
void Reverse(Glyphs glyphs) {
    std::ranges::reverse(glyphs);
    for (auto first = glyphs.begin(); first != glyphs.end();) {
        const auto end = std::find_if(
            first, glyphs.end(), [&](const auto& glyph) { return glyph.Character != first->Character; });
        std::reverse(first, end);
        first = end;
    }
}

/// Changes the order of glyphs from reading order to the order from left to right. The deepest levels are
/// reversed first.
template <class Glyph>
void PutInSeenOrder(std::vector<Glyph>& line) {
    const auto deepest = std::ranges::max_element(line, {}, &Glyph::Level);
    for (int level = deepest == line.end() ? 0 : deepest->Level; level > 0; --level) {
        const auto isDeep = [level](const Glyph& glyph) { return glyph.Level >= level; };
        for (auto first = line.begin(); first != line.end();) {
            first = std::find_if(first, line.end(), isDeep);
            const auto end = std::find_if_not(first, line.end(), isDeep);
            Reverse(std::span(first, end));
            first = end;
        }
    }
}

void Move(std::span<PlacedLine> lines, std::span<PlacedGlyph> glyphs, Vec2 by) {
    for (PlacedLine& line : lines) {
        line.Left += by.X;
        line.Top += by.Y;
    }
    for (PlacedGlyph& glyph : glyphs) {
        glyph.Origin += by;
        glyph.Left += by.X;
        glyph.Right += by.X;
    }
}

}  // namespace

TextLayout::TextLayout(std::string_view text, const Font& font, const TextStyle& style)
    : _style(style), _text(style.Markup ? ReadMarkup(text) : PlainText(text)) {
    _style.Size = std::max(_style.Size, LeastSize);
    _style.AutoSize.Min = std::max(_style.AutoSize.Min, LeastSize);
    _ascent = font.Main().Ascent;
    _descent = font.Main().Descent;
    _capHeight = font.Main().CapHeight;
    _lineHeight =
        style.LineHeight > 0 ? style.LineHeight / _style.Size : _ascent + _descent + font.Main().LineGap;
    _spaceWidth = font.Advance(' ', 1);
    Shape(font);
}

// ---- Glyphs ------------------------------------------------------------------------------------------

void TextLayout::Shape(const Font& font) {
    // Line breaks and tabs have no glyphs, so they are shaped as spaces.
    std::u32string shown = _text.Characters;
    std::ranges::replace_if(
        shown, [](char32_t c) { return c < ' '; }, U' ');

    const std::vector<std::uint8_t> levels = LevelsOf(_text.Characters, _style.RightToLeft);
    const auto fontOf = [&](std::size_t i) {
        return _text.Looks[_text.LookOf[i]].IsBold ? &font.Bold() : &font;
    };
    for (std::size_t first = 0, end = 0; first < shown.size(); first = end) {
        while (end < shown.size() && fontOf(end) == fontOf(first)) ++end;
        const std::u32string_view part = std::u32string_view(shown).substr(first, end - first);
        const auto partLevels = std::span(levels).subspan(first, end - first);
        for (ShapedGlyph shaped : fontOf(first)->Shape(part, _style.EvenDigits, partLevels)) {
            shaped.Character += first;
            Letter glyph{shaped, 1, _text.LookOf[shaped.Character]};
            if (const float size = Look(glyph.Look).Size; size > 0) glyph.Scale = size / _style.Size;
            glyph.Advance *= glyph.Scale;
            glyph.Offset = glyph.Offset * glyph.Scale;
            if (glyph.Glyph == 0) {  // no font has the character: players write all kinds of names
                _missing += shown[glyph.Character];
                continue;
            }
            _glyphs.push_back(glyph);
        }
    }
    if (_style.Overflow == TextOverflow::Ellipsis) {
        for (const ShapedGlyph& shaped : font.Shape(U"…", false)) _ellipsis.push_back({shaped, 1, 0});
    }
}

// ---- Lines -------------------------------------------------------------------------------------------

std::size_t TextLayout::VisibleEnd(std::size_t first, std::size_t end) const {
    while (end > first && (IsSpace(CharacterOf(_glyphs[end - 1])) || CharacterOf(_glyphs[end - 1]) == '\n'))
        --end;
    return end;
}

float TextLayout::WidthOf(const std::vector<Letter>& glyphs) const {
    if (glyphs.empty()) return 0;
    const float spacing = _style.CharSpacing / 100 * static_cast<float>(glyphs.size() - 1);
    return std::accumulate(glyphs.begin(), glyphs.end(), spacing, [](float sum, const Letter& glyph) {
        return sum + glyph.Advance;
    });
}

TextLayout::Row TextLayout::MakeRow(std::size_t first, std::size_t end) const {
    Row row{first, end};
    const auto at = [&](std::size_t i) { return _glyphs.begin() + static_cast<std::ptrdiff_t>(i); };
    row.Width = WidthOf({at(first), at(VisibleEnd(first, end))});
    if (first < end) {
        row.Scale = std::max_element(at(first), at(end), [](const Letter& a, const Letter& b) {
            return a.Scale < b.Scale;
        })->Scale;
    }
    return row;
}

std::vector<TextLayout::Row> TextLayout::Break(float width, bool atClauses) const {
    std::vector<Row> rows;
    if (_glyphs.empty()) return rows;
    const float spacing = _style.CharSpacing / 100;
    std::size_t first = 0, wordStart = 0;
    float used = 0;
    const auto endRow = [&](std::size_t end) {
        rows.push_back(MakeRow(first, end));
        first = wordStart = end;
        used = 0;
    };
    for (std::size_t i = 0; i < _glyphs.size(); ++i) {
        const char32_t character = CharacterOf(_glyphs[i]);
        if (character == '\n') {
            endRow(i + 1);
            rows.back().EndsParagraph = true;
            continue;
        }
        if (i > first && _glyphs[i - 1].Character != _glyphs[i].Character) {
            const std::size_t next = _glyphs[i].Character;
            const char32_t before = next > 1 ? _text.Characters[next - 2] : ' ';
            const char32_t last = _text.Characters[next - 1];
            if (MayBreakBetween(before, last, character) && (!atClauses || EndsClause(last))) wordStart = i;
        }
        if (used + _glyphs[i].Advance > width && !IsSpace(character) && i > first) {
            std::size_t end = wordStart;
            if (end == first) {  // a single word is wider than the line
                for (end = i; end > first && _glyphs[end].Character == _glyphs[end - 1].Character;) --end;
            }
            if (end > first) {
                const bool cutsWord = end != wordStart;
                endRow(end);
                rows.back().CutsWord = cutsWord;
                i = end - 1;  // continues with the first glyph of the new line
                continue;
            }
        }
        used += _glyphs[i].Advance + spacing;
    }
    if (first < _glyphs.size() || _text.Characters.back() == '\n') endRow(_glyphs.size());
    rows.back().EndsParagraph = true;
    return rows;
}

std::vector<TextLayout::Row> TextLayout::BreakEvenly(float width) const {
    std::vector<Row> rows = Break(width);
    if (rows.size() < 2) return rows;
    const auto isAsGood = [count = rows.size()](const std::vector<Row>& others) {
        return others.size() == count && std::ranges::none_of(others, &Row::CutsWord);
    };
    std::vector<Row> clauses = Break(width, true);
    const bool atClauses = isAsGood(clauses);
    if (atClauses) rows = std::move(clauses);
    constexpr float exact = 0.25f;
    float tooNarrow = 0, enough = width;
    while (enough - tooNarrow > std::max(exact, enough * Finest)) {
        const float middle = (tooNarrow + enough) / 2;
        std::vector<Row> narrower = Break(middle, atClauses);
        const bool isEnough = isAsGood(narrower);
        (isEnough ? enough : tooNarrow) = middle;
        if (isEnough) rows = std::move(narrower);
    }
    return rows;
}

float TextLayout::HeightOf(const std::vector<Row>& rows) const {
    if (rows.empty()) return 0;
    const float gaps = _style.LineSpacing / 100 * static_cast<float>(rows.size() - 1);
    return std::accumulate(rows.begin(), rows.end(), gaps, [&](float sum, const Row& row) {
        return sum + row.Scale * _lineHeight;
    });
}

TextLine TextLayout::LineOf(const Row& row, float size) const {
    const auto characterAt = [&](std::size_t glyph) {
        return glyph < _glyphs.size() ? _glyphs[glyph].Character : _text.Characters.size();
    };
    const std::size_t first = characterAt(row.First);
    return {first, characterAt(row.End) - first, row.Width * size, row.Scale * _lineHeight * size};
}

TextMeasure TextLayout::Measure(float maxWidth) const {
    const float size = _style.AutoSize ? _style.AutoSize.Max : _style.Size;
    const float width = (maxWidth - _style.Margins.Width() + Tolerance) / size;
    const std::vector<Row> rows = Break(_style.Wrap ? width : Unlimited);
    TextMeasure measure;
    for (const Row& row : rows) {
        measure.Lines.push_back(LineOf(row, size));
        measure.Size.X = std::max(measure.Size.X, row.Width * size);
    }
    measure.Size =
        measure.Size + Vec2{_style.Margins.Width(), HeightOf(rows) * size + _style.Margins.Height()};
    return measure;
}

// ---- Fitting a box -----------------------------------------------------------------------------------

bool TextLayout::Fits(Vec2 box, float size) const {
    const float width = (box.X + Tolerance) / size;
    const std::vector<Row> rows = Break(_style.Wrap ? width : Unlimited);
    return HeightOf(rows) * size <= box.Y + Tolerance &&
           std::ranges::none_of(rows, [&](const Row& row) { return row.CutsWord || row.Width > width; });
}

float TextLayout::FittingSize(Vec2 box) const {
    if (!_style.AutoSize) return _style.Size;
    if (Fits(box, _style.AutoSize.Max)) return _style.AutoSize.Max;
    float fits = _style.AutoSize.Min, tooLarge = _style.AutoSize.Max;
    while (tooLarge - fits > std::max(0.05f, tooLarge * Finest)) {
        const float middle = (fits + tooLarge) / 2;
        (Fits(box, middle) ? fits : tooLarge) = middle;
    }
    return fits;
}

void TextLayout::Shorten(std::vector<Row>& rows, Vec2 box) const {
    const std::size_t all = rows.size();
    while (rows.size() > 1 && HeightOf(rows) > box.Y) rows.pop_back();
    for (Row& row : rows) row.IsShortened = row.Width > box.X;
    if (rows.size() < all) rows.back().IsShortened = true;
}

std::vector<TextLayout::Letter> TextLayout::Shown(const Row& row, float width) const {
    const auto at = [&](std::size_t i) { return _glyphs.begin() + static_cast<std::ptrdiff_t>(i); };
    std::vector<Letter> shown(at(row.First), at(VisibleEnd(row.First, row.End)));
    if (row.IsShortened) {
        const auto dropLast = [&] {
            const std::size_t character = shown.back().Character;
            while (!shown.empty() && shown.back().Character == character) shown.pop_back();
        };
        const float room = width - WidthOf(_ellipsis);
        while (!shown.empty() && (WidthOf(shown) > room || IsSpace(CharacterOf(shown.back())))) dropLast();
        for (Letter glyph : _ellipsis) {
            glyph.Character = shown.empty() ? _glyphs[row.First].Character : shown.back().Character + 1;
            glyph.Look = shown.empty() ? 0 : shown.back().Look;
            glyph.Level = _style.RightToLeft;
            shown.push_back(glyph);
        }
    }
    PutInSeenOrder(shown);
    return shown;
}

// ---- Places ------------------------------------------------------------------------------------------

PlacedText TextLayout::Place(Box box) const {
    const Edges& margins = _style.Margins;
    const Box inner = {box.X + margins.Left,
        box.Y + margins.Bottom,
        std::max(0.0f, box.Width - margins.Width()),
        std::max(0.0f, box.Height - margins.Height())};
    PlacedText placed;
    placed.Size = FittingSize(inner.Size());
    const float size = placed.Size;
    placed.SpaceWidth = _spaceWidth * size;
    placed.IsFromRight = _style.RightToLeft;
    const Vec2 room = (inner.Size() + Vec2{Tolerance, Tolerance}) / size;
    const bool isEven = _style.Wrap && (_style.EvenLines || Has(_style.Align, TextAlign::Center));
    std::vector<Row> rows = isEven ? BreakEvenly(room.X) : Break(_style.Wrap ? room.X : Unlimited);
    if (_style.Overflow != TextOverflow::RunOver) Shorten(rows, room);
    if (rows.empty()) return placed;

    const float height = HeightOf(rows) * size;
    const float middle = inner.Center().Y;
    const float firstScale = rows.front().Scale * size;
    // The distance of the first baseline from the top.
    const float firstBaseline = ((_lineHeight + _ascent - _descent) / 2) * firstScale;
    float top = middle + height / 2;
    if (Has(_style.Align, TextAlign::Top)) top = inner.Y + inner.Height;
    if (Has(_style.Align, TextAlign::Bottom)) top = inner.Y + height;
    if (Has(_style.Align, TextAlign::Baseline)) top = middle + firstBaseline;
    if (Has(_style.Align, TextAlign::Capline)) top = middle + firstBaseline - _capHeight * firstScale / 2;

    for (const Row& row : rows) {
        PlaceRow(placed, row, inner, top);
        top -= (row.Scale * _lineHeight + _style.LineSpacing / 100) * size;
    }
    if (Has(_style.Align, TextAlign::Midline)) {
        Move(placed.Lines, placed.Glyphs, {0, middle - InkOf(placed.Glyphs).Center().Y});
    }
    placed.Ink = InkOf(placed.Glyphs);
    return placed;
}

void TextLayout::PlaceRow(PlacedText& placed, const Row& row, Box box, float top) const {
    const float size = placed.Size;
    const std::vector<Letter> shown = Shown(row, (box.Width + Tolerance) / size);
    PlacedLine line{LineOf(row, size)};
    line.Width = WidthOf(shown) * size;
    line.Top = top;
    const TextLine seen = LineOf({row.First, VisibleEnd(row.First, row.End)}, size);
    line.ShownEnd = seen.First + seen.Count;
    line.FirstGlyph = placed.Glyphs.size();
    line.GlyphCount = shown.size();
    line.IsShortened = row.IsShortened;

    // In a line that is stretched to both edges, the spaces share the width that is left. With `Flush`, a
    // line without spaces is stretched between its letters.
    const float left = box.Width - line.Width;
    const auto isSpace = [&](const Letter& glyph) { return IsSpace(CharacterOf(glyph)); };
    const auto spaces = row.IsShortened ? 0 : std::ranges::count_if(shown, isSpace);
    const bool isFlush = Has(_style.Align, TextAlign::Flush);
    const bool isStretched =
        left > 0 && (isFlush || (Has(_style.Align, TextAlign::Justified) && !row.EndsParagraph));
    float perSpace = 0, perLetter = _style.CharSpacing / 100 * size;
    if (isStretched && spaces > 0) perSpace = left / static_cast<float>(spaces);
    if (isStretched && spaces == 0 && isFlush && shown.size() > 1) {
        perLetter += left / static_cast<float>(shown.size() - 1);
    }

    line.Left = box.X;
    if (Has(_style.Align, TextAlign::Center)) line.Left += left / 2;
    if (Has(_style.Align, TextAlign::Right)) line.Left += left;
    const float baseline = top - (_lineHeight + _ascent - _descent) / 2 * row.Scale * size;
    float pen = line.Left;
    for (const Letter& glyph : shown) {
        const float advance = glyph.Advance * size + (perSpace > 0 && isSpace(glyph) ? perSpace : 0);
        const float glyphSize = glyph.Scale * size;
        const Vec2 origin = Vec2{pen, baseline} + glyph.Offset * size;
        placed.Glyphs.push_back({glyph.File,
            glyph.Glyph,
            glyph.Character,
            glyph.Look,
            glyphSize,
            origin,
            pen,
            pen + advance,
            glyph.Level % 2 == 1});
        pen += advance + perLetter;
    }
    if (isStretched && (spaces > 0 || isFlush)) line.Width = box.Width;
    placed.Lines.push_back(line);
    if (Has(_style.Align, TextAlign::Geometry)) {
        const std::span<PlacedGlyph> glyphs = std::span(placed.Glyphs).subspan(line.FirstGlyph);
        const float shift = box.Center().X - InkOf(glyphs).Center().X;
        if (!glyphs.empty()) Move({&placed.Lines.back(), 1}, glyphs, {shift, 0});
    }
}

}  // namespace engine
