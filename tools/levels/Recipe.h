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

/// Which way the heads look. Any is the usual mix; a wind is felt before any single arrow is read.
enum class Wind {
    Any,
    Up,
    Down,
    Left,
    Right,
    Apart,     // away from the upright middle line
    Together,  // towards it: each has to cross the other half
    Whirl,     // around the middle
    Inward,    // towards the middle
};
engine::InCamelCase Names(Wind);

/// What a level is about, beyond how much there is of it. 0: nothing is asked.
struct Idea {
    Wind Heads = Wind::Any;
    double Lures = 0;     // share of the arrows that look free at some time, and aren't
    double Burst = 0;     // arrows that one release sets free at once
    double Inside = 0;    // arrows free at the start that see their way out from inside the field
    double Arrows = 0;    // instead of the number that the difficulty gives
    double Search = 0;    // instead of the difficulty's; as Measures::Search
    double Mistakes = 0;  // that people make on their way; as Outlook::Mistakes
    double Whole = 0;     // each hidden line is one giant arrow: 1, it leaves when it can; 2, it leaves last
};

/// What a level should become. The seed decides what it does become: when a level turns out dull, the next
/// seed gives another one.
struct Recipe {
    int Level = 0;
    double Difficulty = 0;  // on the scale of Measures
    std::string Field;      // as FindField knows it
    Shape Dots;
    Style Look = Style::Plain;
    Symmetry Repeat = Symmetry::Free;
    std::uint64_t Seed = 1;
    Idea About;
};

/// A row of a plan: number, difficulty, field, style, symmetry, seed, and what the level is about, as in
/// `heads down lures 0.4`.
engine::Result<Recipe> ReadRecipe(const std::string& row, const std::vector<NamedShape>& shapes);
/// The plan has a row for each level that is made. Levels without a row are drawn by hand.
engine::Result<std::vector<Recipe>> ReadPlan(const std::string& text, const std::vector<NamedShape>& shapes);

}  // namespace tools
