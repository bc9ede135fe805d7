#include "engine/text/PlacedText.h"

#include <algorithm>
#include <cmath>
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
    const float bottom = line.Top - line.Height;
    const std::span<const PlacedGlyph> glyphs = GlyphsOf(*this, line);
    const PlacedGlyph* following = nullptr;  // the next glyph in reading order, from this character on
    for (const PlacedGlyph& glyph : glyphs) {
        if (glyph.Character >= character && (!following || glyph.Character < following->Character)) {
            following = &glyph;
        }
    }
    if (following) {
        return {following->IsFromRight ? following->Right : following->Left, bottom, 0, line.Height};
    }
    // Spaces at the end of a line have no glyphs, but the caret can stand between them.
    const float spaces = SpaceWidth * static_cast<float>(character - std::min(character, line.ShownEnd));
    const float left = glyphs.empty() ? line.Left : glyphs.front().Left;
    const float right = glyphs.empty() ? line.Left : glyphs.back().Right;
    return {IsFromRight ? left - spaces : right + spaces, bottom, 0, line.Height};
}

std::size_t PlacedText::CharacterAt(Vec2 point) const {
    if (Lines.empty()) return 0;
    const auto below =
        std::ranges::find_if(Lines, [&](const PlacedLine& line) { return point.Y > line.Top - line.Height; });
    const PlacedLine& line = below == Lines.end() ? Lines.back() : *below;
    // The place after a line's last character belongs to the next line.
    const bool isLast = &line == &Lines.back();
    const std::size_t end = line.First + line.Count - (isLast || line.Count == 0 ? 0 : 1);
    const auto distance = [&](std::size_t character) { return std::abs(CaretAt(character).X - point.X); };
    std::size_t nearest = line.First;
    for (std::size_t i = line.First + 1; i <= end; ++i) {
        if (distance(i) <= distance(nearest)) nearest = i;
    }
    return nearest;
}

}  // namespace engine
