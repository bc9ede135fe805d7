#pragma once

#include "engine/base/EnumNames.h"
#include "tools/levels/Shape.h"

#include <cstdint>
#include <string>
#include <vector>

namespace tools {

/// How the lines of a level run. Neighbouring levels should have different styles, so that they don't look
/// alike. From `Ripples` on, a style has a `Grain`: a pattern that fills the whole field.
enum class Style {
    Plain,
    Curly,
    Calm,
    Stripes,
    Picture,
    Ripples,  // lines run along the field's outline and around holes; also for pictures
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

/// The direction of the heads. `Any` is the usual mix. Players notice a common direction before they read any
/// arrow.
enum class Wind {
    Any,
    Up,
    Down,
    Left,
    Right,
    Apart,     // heads point away from the vertical middle line
    Together,  // heads point towards that line, so that each arrow must cross the other half
    Whirl,     // heads point in a circle around the field's middle
    Inward,    // heads point towards the field's middle
};
engine::InCamelCase Names(Wind);

/// Wishes for a level, besides its size and difficulty. 0 means no wish.
struct Idea {
    Wind Heads = Wind::Any;
    double Lures = 0;     // the share of arrows that look free at some time but are blocked
    double Burst = 0;     // the number of arrows that one move sets free
    double Inside = 0;    // arrows that are free at the start and have a long way to the field's edge
    double Arrows = 0;    // the number of arrows, if it shouldn't follow from the difficulty
    double Search = 0;    // the value of Measures::Search, if it shouldn't follow from the difficulty
    double Mistakes = 0;  // mistakes that people make on their way; see Outlook::Mistakes
    double Whole = 0;     // makes each hidden line one giant arrow, which leaves when it can (1) or last (2)
};

/// The plan for one level. If the level turns out dull, another seed gives another level.
struct Recipe {
    int Level = 0;
    double Difficulty = 0;  // as in `Measures`
    std::string Field;      // a name for FindField
    Shape Dots;
    Style Look = Style::Plain;
    Symmetry Repeat = Symmetry::Free;
    std::uint64_t Seed = 1;
    Idea About;
};

/// A row of a plan: number, difficulty, field, style, symmetry, seed, and wishes such as `heads down lures
/// 0.4`.
engine::Result<Recipe> ReadRecipe(const std::string& row, const std::vector<NamedShape>& shapes);
/// A plan has a row for each level that is made. Levels without a row are drawn by hand.
engine::Result<std::vector<Recipe>> ReadPlan(const std::string& text, const std::vector<NamedShape>& shapes);

}  // namespace tools
