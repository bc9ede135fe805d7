#pragma once

#include "engine/base/EnumNames.h"
#include "tools/levels/Shape.h"

#include <cstdint>
#include <string>
#include <vector>

namespace tools {

/// How the lines of a level run. Neighbouring levels differ in it, so that no two look alike.
/// From Ripples on, a style has a Grain: a figure that fills the whole field.
enum class Style {
    Plain,
    Curly,
    Calm,
    Stripes,
    Picture,
    Ripples,  // along the outline and the holes; also for pictures
    Arches,
    Corner,
    Steps,
    Diamonds,
    Quarters,
    Parquet,
    Bands,
    Rays,
    Ribs,
    Tiles,
};
engine::InCamelCase Names(Style);

/// What a level should become. The seed decides what it does become: when a level turns out dull, the next
/// seed gives another one.
struct Recipe {
    int Level = 0;
    double Difficulty = 0;  // on the scale of Measures
    std::string Field;      // width x height, or a picture's name
    Shape Dots;
    Style Look = Style::Plain;
    Symmetry Repeat = Symmetry::Free;
    std::uint64_t Seed = 1;
};

/// The plan has a row for each level that is made: number, difficulty, field, style, symmetry, seed.
/// Levels without a row are drawn by hand.
engine::Result<std::vector<Recipe>> ReadPlan(const std::string& text, const std::vector<NamedShape>& shapes);

}  // namespace tools
