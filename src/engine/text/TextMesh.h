#pragma once

#include "engine/draw/MeshBuilder.h"
#include "engine/text/TextLayout.h"

namespace engine {

class Material;

/// Adds the placed glyphs to a mesh for the atlas's texture and `TextMaterial`. `color` is for text without
/// its own color.
void AddText(MeshBuilder& mesh, const TextLayout& layout, const PlacedText& placed, Color color);

/// The material for all texts.
const std::shared_ptr<const Material>& TextMaterial();

}  // namespace engine
