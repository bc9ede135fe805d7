#pragma once

#include "engine/draw/Pixels.h"

namespace engine {

/// Draws a picture as `DrawSvg` does, but keeps the result for the next start. Otherwise, half of the time of
/// a start would go into drawing.
Result<Pixels> DrawKeptSvg(std::string_view text, float scale);
/// Does the same with `ReadPng`, which takes as long.
Result<Pixels> ReadKeptPng(std::string_view file);
/// Makes the first `ReadKeptPng` of a picture as quick as the later ones. For any thread.
void KeepPng(std::string_view file);
/// Does the same for `DrawKeptSvg`.
void KeepSvg(std::string_view text, float scale);

}  // namespace engine
