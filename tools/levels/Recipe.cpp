#include "tools/levels/Recipe.h"

#include "engine/base/Format.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <sstream>

namespace tools {

namespace {

Shape FindField(const std::string& name, const std::vector<NamedShape>& shapes) {
    int width = 0, height = 0;
    if (std::sscanf(name.c_str(), "%dx%d", &width, &height) == 2) {
        return width > 0 && width <= 100 && height > 0 && height <= 100 ? Shape::Full(width, height)
                                                                        : Shape{};
    }
    const auto found =
        std::find_if(shapes.begin(), shapes.end(), [&](auto& shape) { return shape.Name == name; });
    return found == shapes.end() ? Shape{} : found->Picture;
}

}  // namespace

engine::Result<std::vector<Recipe>> ReadPlan(const std::string& text, const std::vector<NamedShape>& shapes) {
    std::vector<Recipe> plan;
    std::istringstream lines(text);
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
        if (line.empty() || line[0] == '#') continue;
        const auto fault = [&](const char* what) {
            return engine::Fail(engine::Format("line {0}: {1}: {2}", number, what, line));
        };
        Recipe recipe;
        std::string style, symmetry;
        std::istringstream words(line);
        words >> recipe.Level >> recipe.Difficulty >> recipe.Field >> style >> symmetry >> recipe.Seed;
        if (!words) return fault("expected level, difficulty, field, style, symmetry, seed");
        std::string name, value;
        while (words >> name >> value) {
            Idea& about = recipe.About;
            if (name == "heads") {
                const auto wind = engine::FromName<Wind>(value);
                if (!wind) return fault("no such wind");
                about.Heads = *wind;
                continue;
            }
            double* const wanted = name == "lures"    ? &about.Lures
                                   : name == "burst"  ? &about.Burst
                                   : name == "inside" ? &about.Inside
                                   : name == "arrows" ? &about.Arrows
                                   : name == "search" ? &about.Search
                                   : name == "whole"  ? &about.Whole
                                                      : nullptr;
            if (!wanted) return fault("no such idea");
            *wanted = std::atof(value.c_str());
        }
        const auto look = engine::FromName<Style>(style);
        const auto repeat = engine::FromName<Symmetry>(symmetry);
        if (!look || !repeat) return fault("no such style or symmetry");
        recipe.Look = *look;
        recipe.Repeat = *repeat;
        recipe.Dots = FindField(recipe.Field, shapes);
        if (recipe.Dots.Count() == 0) return fault("no such field");
        if (!recipe.Dots.Allows(*repeat)) return fault("the field's halves aren't alike");
        plan.push_back(std::move(recipe));
    }
    return plan;
}

}  // namespace tools
