#pragma once

#include "engine/base/EnumNames.h"
#include "tools/levels/Shape.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

namespace tools {

/// How the lines of a level run. Neighbouring levels differ in it, so that no two look alike.
enum class Style { Plain, Curly, Calm, Stripes, Picture };
constexpr auto Names(Style) {
    using engine::Named;
    return std::array{
        Named{Style::Plain, "plain"},
        Named{Style::Curly, "curly"},
        Named{Style::Calm, "calm"},
        Named{Style::Stripes, "stripes"},
        Named{Style::Picture, "picture"},
    };
}

/// What a level should become. The seed decides what it does become: when a level turns out dull, the next
/// seed gives another one.
struct Recipe {
    int Level = 0;
    double Difficulty = 0;  // on the scale of Measures
    std::string Field;      // width x height, or a picture's name
    Shape Dots;
    Style Look = Style::Plain;
    Symmetry Repeat = Symmetry::None;
    std::uint64_t Seed = 1;
};

/// The plan has a row for each level that is made: number, difficulty, field, style, symmetry, seed.
/// Levels without a row are drawn by hand.
engine::Result<std::vector<Recipe>> ReadPlan(const std::string& text, const std::vector<NamedShape>& shapes);

}  // namespace tools
