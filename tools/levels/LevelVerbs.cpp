#include "tools/levels/LevelVerbs.h"

#include "tools/levels/ContactSheet.h"
#include "tools/levels/LevelFolder.h"
#include "tools/levels/Measures.h"
#include "tools/levels/Weaver.h"

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <mutex>
#include <stdexcept>
#include <thread>

namespace tools {

namespace {

const LevelFolder Folder{"assets/levels"};

template <class T>
T OrStop(engine::Result<T> result, const std::string& where) {
    if (!result) throw std::runtime_error(where + result.Fault());
    return std::move(result).Value();
}

std::vector<Recipe> Plan() {
    const auto shapes = OrStop(ReadShapes(ReadText("tools/levels/shapes.txt")), "shapes.txt, ");
    return OrStop(ReadPlan(ReadText("tools/levels/plan.txt"), shapes), "plan.txt, ");
}

/// Level numbers and spans of them, as in `7 20-29`. None given means all.
class Choice {
public:
    explicit Choice(Arguments arguments) {
        for (const std::string& argument : arguments) {
            int from = 0, to = 0;
            const int read = std::sscanf(argument.c_str(), "%d-%d", &from, &to);
            if (read < 1) throw std::runtime_error("not a level: " + argument);
            _spans.emplace_back(from, read == 2 ? to : from);
        }
    }
    bool Has(int level) const {
        return _spans.empty() || std::any_of(_spans.begin(), _spans.end(), [&](auto span) {
            return level >= span.first && level <= span.second;
        });
    }

private:
    std::vector<std::pair<int, int>> _spans;
};

int Make(Arguments arguments) {
    std::vector<Recipe> plan = Plan();
    const Choice choice(arguments);
    std::erase_if(plan, [&](const Recipe& recipe) { return !choice.Has(recipe.Level); });

    std::atomic<std::size_t> next = 0;
    std::atomic<int> failed = 0;
    std::mutex output;
    const auto work = [&] {
        for (std::size_t i = next++; i < plan.size(); i = next++) {
            auto level = MakeLevel(plan[i]);
            const std::lock_guard lock(output);
            if (!level) {
                std::printf("%d: nothing came of it, try another seed\n", plan[i].Level);
                ++failed;
                continue;
            }
            level->Id = plan[i].Level;
            Folder.Write(*level);
            const Measures measures = Measure(*level);
            std::printf("%d: %d arrows, difficulty %.1f (%.1f wanted)\n",
                level->Id,
                measures.Arrows,
                measures.Difficulty,
                plan[i].Difficulty);
        }
    };
    std::vector<std::jthread> workers(std::max(1u, std::thread::hardware_concurrency()) / 2);
    for (auto& worker : workers) worker = std::jthread(work);
    workers.clear();
    return failed > 0;
}

int Draw(Arguments arguments) {
    auto levels = OrStop(Folder.Read(), "");
    const Choice choice(arguments.subspan(1));
    std::erase_if(levels, [&](const gameplay::LevelData& level) { return !choice.Has(level.Id); });
    const int columns = 7;
    WriteFile(arguments[0], DrawContactSheet(levels, columns, 224));
    return 0;
}

}  // namespace

int Levels(Arguments arguments) {
    if (arguments.empty()) return 2;
    const Arguments rest = arguments.subspan(1);
    if (arguments[0] == "make") return Make(rest);
    if (arguments[0] == "draw") return Draw(rest);
    return 2;
}

}  // namespace tools
