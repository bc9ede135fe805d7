#include "engine/text/PlacedText.h"

#include <algorithm>
#include <span>

namespace engine {

namespace {

std::span<const PlacedGlyph> GlyphsOf(const PlacedText& text, const PlacedLine& line) {
    return std::span(text.Glyphs).subspan(line.FirstGlyph, line.GlyphCount);
}

}  // namespace

Box PlacedText::CaretAt(std::size_t character) const {
    if (Lines.empty()) return {};
    const auto next = std::find_if(
        Lines.begin() + 1, Lines.end(), [&](const PlacedLine& line) { return line.First > character; });
    const PlacedLine& line = *(next - 1);
    const std::span<const PlacedGlyph> glyphs = GlyphsOf(*this, line);
    const auto glyph = std::find_if(
        glyphs.begin(), glyphs.end(), [&](const PlacedGlyph& one) { return one.Character >= character; });
    float x = line.Left;
    if (glyph != glyphs.end()) {
        x = glyph->Left;
    } else {
        // Spaces at the end have no glyphs, but the caret walks over them.
        const std::size_t shown = glyphs.empty() ? line.First : glyphs.back().Character + 1;
        if (!glyphs.empty()) x = glyphs.back().Right;
        if (character > shown) x += SpaceWidth * static_cast<float>(character - shown);
    }
    return {x, line.Top - line.Height, 0, line.Height};
}

std::size_t PlacedText::CharacterAt(Vec2 point) const {
    if (Lines.empty()) return 0;
    const auto below = std::find_if(
        Lines.begin(), Lines.end(), [&](const PlacedLine& line) { return point.Y > line.Top - line.Height; });
    const PlacedLine& line = below == Lines.end() ? Lines.back() : *below;
    for (const PlacedGlyph& glyph : GlyphsOf(*this, line)) {
        if (point.X < (glyph.Left + glyph.Right) / 2) return glyph.Character;
    }
    // The place behind a line's last space or break is the next line's beginning.
    const bool isLast = &line == &Lines.back();
    return line.First + line.Count - (isLast || line.Count == 0 ? 0 : 1);
}

}  // namespace engine
