#include "engine/text/TextMesh.h"

#include "engine/base/Singletons.h"
#include "engine/draw/Material.h"
#include "engine/text/GlyphAtlas.h"

namespace engine {

namespace {

constexpr float Slant = 0.2f;  // how far italics lean to the right, for each unit of height

struct SharedMaterial {
    std::shared_ptr<const Material> Text = std::make_shared<const Material>("text");
};

Color ColorOf(const CharacterLook& look, Color color) {
    const float alpha = color.A;
    if (look.Color) color = look.Color->WithAlpha(look.Color->A * alpha);
    if (look.Alpha) color.A = *look.Alpha * alpha;
    return color;
}

}  // namespace

const std::shared_ptr<const Material>& TextMaterial() {
    return Singleton<SharedMaterial>().Text;
}

void AddText(MeshBuilder& mesh, const TextLayout& layout, const PlacedText& placed, Color color) {
    // First makes sure that all glyphs are in the atlas. The atlas may grow meanwhile, which changes the
    // places of its glyphs. If the atlas was emptied instead, the first glyphs are gone, so there is a second
    // round.
    for (int round = 0; round < 2; ++round) {
        const std::uint32_t version = Glyphs().Version();
        for (const PlacedGlyph& glyph : placed.Glyphs) Glyphs().Get(*glyph.File, glyph.Glyph);
        if (Glyphs().Version() == version) break;
    }
    for (const PlacedGlyph& glyph : placed.Glyphs) {
        const GlyphAtlas::Entry drawn = Glyphs().Get(*glyph.File, glyph.Glyph);
        if (drawn.Place.Width == 0) continue;
        const CharacterLook& look = layout.Look(glyph.Look);
        const Vec2 corner = glyph.Origin + Vec2{drawn.Place.X, drawn.Place.Y} * glyph.Size;
        const std::size_t first = mesh.Vertices.size();
        mesh.AddBox({corner, drawn.Place.Size() * glyph.Size}, ColorOf(look, color), drawn.Picture);
        for (std::size_t i = first; look.IsItalic && i < mesh.Vertices.size(); ++i) {
            Vec2& vertex = mesh.Vertices[i].Position;
            vertex.X += (vertex.Y - glyph.Origin.Y) * Slant;
        }
    }
}

}  // namespace engine
