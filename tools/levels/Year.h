#pragma once

#include "tools/levels/Recipe.h"

#include <string>
#include <vector>

namespace tools {

/// Reads the plan for the calendar's levels. Each month of any year uses some of them;
/// dailychallenge::LevelsFor says which. The text has four kinds of rows:
///
///     monday  38 10x12 lures 0.1                        for every Monday: difficulty, field, wishes
///     april   dome ribs calm curly plain  duck snail cloud key fir
///                                                       a month's outline, four styles, five Sundays
///     4001    50 14x17:fish plain free 1                a single level, as in any plan
///     4203    seed 7                                    the second Wednesday of April, with another seed
///
/// `10x12:outline` is a field with the month's outline, `10x12:picture` hides the Sunday's picture.
engine::Result<std::vector<Recipe>> ReadYear(const std::string& text, const std::vector<NamedShape>& shapes);

/// The weekday on which a level of the calendar is played; "a date" if the level is for a date, such as 4001.
std::string WeekdayOf(int level);

}  // namespace tools
