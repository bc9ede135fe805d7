#include "engine/data/Files.h"
#include "engine/data/ValueText.h"
#include "gameplay/levels/JsonToSerializedBinaryConverter.h"
#include "tools/Verbs.h"
#include "tools/levels/ContactSheet.h"
#include "tools/levels/LevelChecks.h"
#include "tools/levels/LevelFolder.h"
#include "tools/levels/LevelPack.h"
#include "tools/levels/Measures.h"
#include "tools/levels/Onlookers.h"
#include "tools/levels/ScreenSheet.h"
#include "tools/levels/Weaver.h"
#include "tools/levels/Year.h"

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <mutex>
#include <stdexcept>
#include <thread>
#include <utility>

namespace tools {

namespace {

/// A group of levels, and the plan from which they are made.
struct Collection {
    std::string Name;  // what the arguments call it; empty for the main sequence
    LevelFolder Folder;
    std::filesystem::path Plan;
    std::vector<LevelFault> (*Check)(std::span<const gameplay::LevelData>, std::span<const Recipe>);
    // The group of a level, such as its weekday. The mean difficulty of each group is printed. May be null.
    std::string (*GroupOf)(int level);
};

std::string StretchOf(int level) {
    return level <= 40 ? "1-40" : level <= 100 ? "41-100" : "101-200";
}

// The tool is called from the top of the repository.
const Collection MainRoad{"", {"assets/levels"}, "tools/levels/plan.txt", &CheckLevels, &StretchOf};
const Collection Days{
    "daily", {"assets/dailychallenge/levels", true}, "tools/levels/daily.txt", &CheckDays, &WeekdayOf};
constexpr const char* ShapesFile = "tools/levels/shapes.txt";

/// Levels without a row in the plan are drawn by hand.
std::vector<Recipe> ReadWholePlan(const Collection& collection) {
    if (!engine::Files().Exists(collection.Plan)) return {};
    const auto shapes = OrStop(ReadShapes(ReadTextFile(ShapesFile)), "shapes.txt, ");
    const auto read = collection.Folder.HasMonths ? &ReadYear : &ReadPlan;
    return OrStop(read(ReadTextFile(collection.Plan), shapes), collection.Plan.string() + ", ");
}

/// Removes the name of a group from the arguments: `daily`, or a folder with levels, such as an event's. The
/// plan of a folder is the plan.txt in it.
Collection TakeCollection(Arguments& arguments) {
    if (arguments.empty()) return MainRoad;
    const std::filesystem::path folder = arguments[0];
    const bool isFolder = std::filesystem::is_directory(folder);
    if (!isFolder && arguments[0] != Days.Name) return MainRoad;
    arguments = arguments.subspan(1);
    if (!isFolder) return Days;
    return {folder,
        {folder},
        folder / LevelFolder::PlanName,
        [](auto levels, auto plan) { return CheckEach(levels, plan); },
        nullptr};
}

/// Level numbers and ranges, as in `7 20-29`. Without any, all levels are meant.
class Choice {
public:
    explicit Choice(Arguments arguments) {
        for (const std::string& argument : arguments) {
            int from = 0, to = 0, end = 0;
            const int read = std::sscanf(argument.c_str(), "%d%n-%d%n", &from, &end, &to, &end);
            if (argument[end]) throw std::runtime_error("not a level: " + argument);
            _spans.emplace_back(from, read == 2 ? to : from);
        }
    }
    bool Has(int level) const {
        return _spans.empty() || std::ranges::any_of(_spans,
                                     [&](auto span) { return level >= span.first && level <= span.second; });
    }

private:
    std::vector<std::pair<int, int>> _spans;
};

/// Prints what is wrong with the chosen levels. Returns the number of faults.
template <class IsChosen>
int PrintFaults(const Collection& collection, const IsChosen& isChosen) {
    const LevelFolder& folder = collection.Folder;
    const auto levels = folder.Read();
    if (!levels) {
        std::printf("%s\n", levels.Fault().c_str());
        return 1;
    }
    int faults = 0;
    for (const auto& [level, text] : collection.Check(*levels, ReadWholePlan(collection))) {
        if (!isChosen(level)) continue;
        std::printf(
            "%s\n", (level > 0 ? folder.Tell(level, text) : folder.Path.string() + ": " + text).c_str());
        ++faults;
    }
    return faults;
}

int Make(Arguments arguments) {
    const Collection collection = TakeCollection(arguments);
    if (!engine::Files().Exists(collection.Plan))
        throw std::runtime_error("there is no " + collection.Plan.string());
    std::vector<Recipe> plan = ReadWholePlan(collection);
    const Choice choice(arguments);
    // Some levels were changed by hand, so only the named ones are made again.
    std::erase_if(plan, [&](const Recipe& recipe) {
        return arguments.empty() ? engine::Files().Exists(collection.Folder.FileOf(recipe.Level))
                                 : !choice.Has(recipe.Level);
    });
    if (plan.empty()) {
        std::printf(arguments.empty()
                        ? "nothing to make: each level of %s has its file; name those that you want anew\n"
                        : "nothing to make: %s has no row for them\n",
            collection.Plan.c_str());
        return !arguments.empty();
    }

    std::atomic<std::size_t> next = 0;
    std::atomic<int> failed = 0;
    std::mutex output;
    const auto work = [&] {
        for (std::size_t i = next++; i < plan.size(); i = next++) {
            const Recipe& recipe = plan[i];
            auto level = MakeLevel(recipe);
            const std::lock_guard lock(output);
            if (!level) {
                std::printf("%d: nothing came of it, try another seed\n", recipe.Level);
                ++failed;
                continue;
            }
            level->Id = recipe.Level;
            if (const auto written = collection.Folder.Write(*level); !written) {
                std::printf("%s\n", written.Fault().c_str());
                ++failed;
                continue;
            }
            const Measures measures = Measure(*level);
            std::printf("%d: %d arrows, difficulty %.1f (%.1f wanted)\n",
                level->Id,
                measures.Arrows,
                measures.Difficulty,
                recipe.Difficulty);
        }
    };
    std::vector<std::jthread> workers(std::max(1u, std::thread::hardware_concurrency()));
    for (auto& worker : workers) worker = std::jthread(work);
    workers.clear();
    const int faults = PrintFaults(
        collection, [&](int level) { return std::ranges::count(plan, level, &Recipe::Level) > 0; });
    return failed + faults > 0;
}

/// Reads a level pack, or a level as JSON.
std::vector<std::string> CheckFile(const std::string& bytes) {
    if (!engine::Trim(bytes).starts_with('{')) return CheckLevelPack(bytes);
    const auto level = gameplay::JsonToSerializedBinaryConverter::ConvertToLevelData(bytes);
    return level ? CheckLevel(*level) : std::vector{level.Fault()};
}

std::vector<gameplay::LevelData> Chosen(const Collection& collection, Arguments arguments) {
    auto levels = OrStop(collection.Folder.Read());
    for (const std::string& argument : arguments) {
        const Choice one(Arguments(&argument, 1));
        if (std::ranges::none_of(levels, [&](const auto& level) { return one.Has(level.Id); }))
            throw std::runtime_error("there is no level " + argument);
    }
    const Choice choice(arguments);
    std::erase_if(levels, [&](const gameplay::LevelData& level) { return !choice.Has(level.Id); });
    if (levels.empty()) throw std::runtime_error("there are no levels");
    return levels;
}

int Check(Arguments arguments) {
    const Collection collection = TakeCollection(arguments);
    std::vector<std::string> files, numbers;
    for (const std::string& argument : arguments) {
        (engine::Files().Exists(argument) ? files : numbers).push_back(argument);
    }
    int faults = 0;
    for (const std::string& file : files) {
        for (const std::string& fault : CheckFile(OrStop(engine::Files().Read(file)))) {
            std::printf("%s: %s\n", file.c_str(), fault.c_str());
            ++faults;
        }
    }
    if (files.empty() || !numbers.empty()) {
        const Choice choice(numbers);
        if (!numbers.empty()) (void)Chosen(collection, numbers);  // a level that isn't there has no faults
        faults += PrintFaults(collection, [&](int level) { return choice.Has(level); });
    }
    std::printf("faults: %d\n", faults);
    return faults > 0;
}

/// Calculates the difficulty of levels again: after they were changed by hand, or after a change of the
/// measure.
int Grade(Arguments arguments) {
    const Collection collection = TakeCollection(arguments);
    for (gameplay::LevelData& level : Chosen(collection, arguments)) {
        const auto before = std::exchange(level.Difficulty, Classify(level));
        if (level.Difficulty != before) OrStop(collection.Folder.Write(level));
    }
    return 0;
}

/// The level with only the arrows of its hidden picture.
gameplay::LevelData Uncover(gameplay::LevelData level, const Shape& field) {
    std::erase_if(level.Arrows, [&](const gameplay::ArrowData& arrow) {
        return !field.IsCore(arrow.Positions[0] - 1, arrow.Positions[1] - 1);
    });
    return level;
}

int Draw(Arguments arguments) {
    const Collection collection = TakeCollection(arguments);
    if (arguments.empty() || !arguments[0].ends_with(".png")) return 2;
    const std::vector<Recipe> plan = ReadWholePlan(collection);
    std::vector<gameplay::LevelData> drawn;
    for (gameplay::LevelData& level : Chosen(collection, arguments.subspan(1))) {
        drawn.push_back(level);
        const auto recipe = std::ranges::find(plan, level.Id, &Recipe::Level);
        if (recipe != plan.end() && recipe->Dots.HasCore())
            drawn.push_back(Uncover(std::move(level), recipe->Dots));
    }
    OrStop(engine::Files().Write(arguments[0], DrawContactSheet(drawn)));
    return 0;
}

/// The columns that `watch` prints for a level, or for several, by name.
using Watched = std::vector<std::pair<std::string, double>>;

Watched WatchLevel(const gameplay::LevelData& level) {
    const Outlook people = WatchPeoplePlay(level);
    Watched row{{"arrows", level.Arrows.size()},
        {"difficulty", Measure(level).Difficulty},
        {"lures", people.Lures},
        {"looks", people.Looks},
        {"mistakes", people.Mistakes},
        {"won at once, %", 100 * people.Chance}};
    const Slips slips = LostBySlips(level);
    for (std::size_t i = 0; i < slips.size(); ++i) {
        row.emplace_back(std::string("slips on ") + Screens[i].Device + ", %", 100 * slips[i]);
    }
    return row;
}

void Print(const std::string& name, const Watched& row) {
    std::printf("%-9s", name.c_str());
    for (const auto& [column, value] : row) std::printf("%*.1f", static_cast<int>(column.size() + 2), value);
    std::printf("\n");
}

int Watch(Arguments arguments) {
    const Collection collection = TakeCollection(arguments);
    const auto levels = Chosen(collection, arguments);
    std::vector<Watched> rows;
    for (const gameplay::LevelData& level : levels) {
        rows.push_back(WatchLevel(level));
        if (rows.size() == 1) {
            std::printf("%-9s", "level");
            for (const auto& [column, value] : rows[0]) std::printf("  %s", column.c_str());
            std::printf("\n");
        }
        Print(std::to_string(level.Id), rows.back());
    }
    if (!collection.GroupOf) return 0;
    std::vector<std::pair<std::string, std::vector<Watched>>> groups;
    for (std::size_t i = 0; i < rows.size(); ++i) {
        const std::string name = collection.GroupOf(levels[i].Id);
        auto group = std::ranges::find(groups, name, [](const auto& each) { return each.first; });
        if (group == groups.end()) group = groups.insert(group, {name, {}});
        group->second.push_back(rows[i]);
    }
    for (const auto& [name, members] : groups) {
        Watched mean = members[0];
        for (std::size_t column = 0; column < mean.size(); ++column) {
            double sum = 0;
            for (const Watched& row : members) sum += row[column].second;
            mean[column].second = sum / static_cast<double>(members.size());
        }
        if (members.size() > 1) Print(name, mean);
    }
    return 0;
}

int DrawScreens(Arguments arguments) {
    const Collection collection = TakeCollection(arguments);
    if (arguments.empty() || !arguments[0].ends_with(".png")) return 2;
    auto levels = Chosen(collection, arguments.subspan(1));
    if (arguments.size() == 1) {
        int place = 0;  // not the number, which never ends in 0 for a weekday's level
        std::erase_if(levels, [&](const auto&) { return place++ % 10 != 0; });
    }
    OrStop(engine::Files().Write(arguments[0], DrawScreenSheet(levels)));
    return 0;
}

int WritePack(Arguments arguments) {
    const LevelFolder folder = TakeCollection(arguments).Folder;
    if (arguments.size() != 1) return 2;
    MakePack(folder, arguments[0]);
    return 0;
}

int WriteOrder(Arguments arguments) {
    const LevelFolder folder = TakeCollection(arguments).Folder;
    if (arguments.size() != 1) return 2;
    MakeOrder(folder, arguments[0]);
    return 0;
}

}  // namespace

int Levels(Arguments arguments) {
    static constexpr std::array verbs{
        Verb{"make", "[WHICH] [LEVELS]: anew, from the plan; without numbers, those that are missing", &Make},
        Verb{"check",
            "[WHICH] [LEVELS] [FILES]: what is wrong with the levels, or with level packs and JSON levels",
            &Check},
        Verb{"grade", "[WHICH] [LEVELS]: writes into them how hard they are", &Grade},
        Verb{"draw", "[WHICH] PICTURE [LEVELS]: all on one sheet", &Draw},
        Verb{"watch", "[WHICH] [LEVELS]: how they go for people with eyes and fingers", &Watch},
        Verb{"screens",
            "[WHICH] PICTURE [LEVELS]: as they begin on each device; without numbers, every tenth",
            &DrawScreens},
        Verb{"order", "[WHICH] FILE: the order of play, as the game reads it", &WriteOrder},
        Verb{"pack", "[WHICH] FILE, or daily FOLDER: all levels, as the game reads them", &WritePack},
    };
    const int code = RunOneOf(verbs, arguments, "fletch levels");
    if (code != 2 && !arguments.empty()) return code;
    std::printf("WHICH is `daily` or a folder with levels of its own; none: the game's\n");
    std::printf("LEVELS are numbers and spans, as in 7 20-29; days as in 4001 4207 12000-12999\n");
    return code;
}

}  // namespace tools
