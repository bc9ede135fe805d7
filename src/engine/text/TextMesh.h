#pragma once

#include "engine/draw/MeshBuilder.h"
#include "engine/text/TextLayout.h"

namespace engine {

class Material;

/// Adds the glyphs as they were placed, for the glyph atlas's picture and the "text" material.
/// The colour is for all that has none of its own in the text.
void AddText(MeshBuilder& mesh, const TextLayout& layout, const PlacedText& placed, Color color);

/// What texts are drawn with.
const std::shared_ptr<const Material>& TextMaterial();

}  // namespace engine
