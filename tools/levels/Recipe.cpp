#include "tools/levels/Recipe.h"

#include "engine/base/Format.h"
#include "engine/data/ValueText.h"
#include "tools/levels/Field.h"

#include <sstream>
#include <utility>

namespace tools {

namespace {

/// Reads one of the plan's wishes for a level, with its value, such as `lures 0.3`.
bool ReadIdea(std::string_view name, std::string_view value, Idea& idea) {
    if (name == "heads") {
        const auto wind = engine::FromName<Wind>(value);
        idea.Heads = wind.value_or(Wind::Any);
        return wind.has_value();
    }
    const std::pair<std::string_view, double Idea::*> amounts[] = {
        {"lures", &Idea::Lures},
        {"burst", &Idea::Burst},
        {"inside", &Idea::Inside},
        {"arrows", &Idea::Arrows},
        {"search", &Idea::Search},
        {"whole", &Idea::Whole},
        {"mistakes", &Idea::Mistakes},
    };
    for (const auto& [word, amount] : amounts) {
        if (word == name) return engine::ParseNumber(value, idea.*amount);
    }
    return false;
}

template <class E>
std::string AllNames() {
    return engine::Join(engine::NamesOf<E>(), ", ", &engine::Named<E>::Name);
}

}  // namespace

engine::Result<Recipe> ReadRecipe(const std::string& row, const std::vector<NamedShape>& shapes) {
    const auto fault = [&](const std::string& what) { return engine::Fail(what + ": " + row); };
    Recipe recipe;
    std::string style, symmetry;
    std::istringstream words(row);
    words >> recipe.Level >> recipe.Difficulty >> recipe.Field >> style >> symmetry >> recipe.Seed;
    if (!words) return fault("expected level, difficulty, field, style, symmetry, seed");
    for (std::string name, value; words >> name;) {
        if (!(words >> value) || !ReadIdea(name, value, recipe.About)) return fault("no such idea");
    }
    const auto look = engine::FromName<Style>(style);
    const auto repeat = engine::FromName<Symmetry>(symmetry);
    if (!look) return fault("the styles are " + AllNames<Style>());
    if (!repeat) return fault("the symmetries are " + AllNames<Symmetry>());
    recipe.Look = *look;
    recipe.Repeat = *repeat;
    recipe.Dots = FindField(recipe.Field, shapes);
    if (recipe.Dots.Count() == 0) return fault("no such field");
    if (!recipe.Dots.Allows(*repeat)) return fault("the field's halves aren't alike");
    return recipe;
}

engine::Result<std::vector<Recipe>> ReadPlan(const std::string& text, const std::vector<NamedShape>& shapes) {
    std::vector<Recipe> plan;
    std::istringstream lines(text);
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
        if (line.empty() || line[0] == '#') continue;
        auto recipe = ReadRecipe(line, shapes);
        if (!recipe) return engine::Fail(engine::Format("line {0}: {1}", number, recipe.Fault()));
        plan.push_back(std::move(*recipe));
    }
    return plan;
}

}  // namespace tools
