#include "tools/levels/LevelChecks.h"

#include "core/data/Crc32Algorithm.h"
#include "core/serializer/Records.h"
#include "engine/base/Format.h"
#include "gameplay/board/BoardPlacement.h"
#include "gameplay/board/ReleaseRules.h"
#include "gameplay/levels/LevelDataValidator.h"
#include "gameplay/levels/LevelFiles.h"
#include "platform/packed/RPKPackageParser.h"
#include "services/Constants.h"
#include "tools/levels/Measures.h"
#include "tools/levels/Onlookers.h"
#include "tools/levels/RecordCheck.h"
#include "tools/levels/Year.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace tools {

namespace {

using engine::Format;
using gameplay::GridIndex;
using gameplay::LevelData;

// A package has no names of its levels, only their hashes. So all possible numbers up to this one are tried.
constexpr int HighestNumber = 100'000;
constexpr std::size_t FewestLevels = 200;
constexpr int FirstLevels = 5;  // the first levels of the game, which are seen whole without zooming
constexpr int FirstWidth = 10, FirstHeight = 13;
constexpr int PinchLevel = services::Constants::Tutorial::SecondTutorialLevelIndex + 1;
constexpr int MostRowsAboveWords = 13;  // a narrow phone shows no more rows while it teaches to pinch
constexpr double DifficultyMargin = 2;
constexpr int FirstPeak = 15;
constexpr double PeakDrop = 5;  // after a hard level, the next one's difficulty must be this much lower

/// Counts the dots of the shape that have no arrow, and the dots outside the shape that have one.
int CountMisplacedDots(const gameplay::ReleaseRules& rules, const Shape& shape) {
    if (rules.Width() != shape.Width || rules.Height() != shape.Height) return shape.Count();
    Shape covered{shape.Width, shape.Height, std::vector<bool>(shape.Dots.size())};
    for (int i = 0; i < rules.ArrowCount(); ++i) {
        for (const GridIndex dot : rules.Dots(i)) covered.Dots[dot.Y * shape.Width + dot.X] = true;
    }
    int misplaced = 0;
    for (std::size_t i = 0; i < shape.Dots.size(); ++i) misplaced += covered.Dots[i] != shape.Dots[i];
    return misplaced;
}

/// The arrows in a form that is the same for a level and all its turned and mirrored forms.
std::vector<std::vector<int>> LooksOf(const LevelData& level) {
    std::vector<std::vector<int>> least;
    for (int form = 0; form < 8; ++form) {
        std::vector<std::vector<int>> arrows;
        for (const auto& arrow : level.Arrows) {
            std::vector<int> corners;
            for (std::size_t i = 0; i + 1 < arrow.Positions.size(); i += 2) {
                int x = arrow.Positions[i], y = arrow.Positions[i + 1];
                if (form & 1) x = level.FieldWidth + 1 - x;
                if (form & 2) y = level.FieldHeight + 1 - y;
                if (form & 4) std::swap(x, y);
                corners.insert(corners.end(), {x, y});
            }
            arrows.push_back(std::move(corners));
        }
        std::ranges::sort(arrows);
        if (least.empty() || arrows < least) least = std::move(arrows);
    }
    return least;
}

/// How well a hidden picture stays hidden while a level is played.
struct AroundPicture {
    int Left = 0;  // the most other arrows that can be left when the picture's first arrow leaves
    // The number of other arrows that can only leave after one of the picture's. Because of them the picture
    // is never seen alone.
    int Barred = 0;
};

AroundPicture LookAroundPicture(const gameplay::ReleaseRules& rules, const Shape& shape) {
    std::map<std::pair<int, int>, int> owners;
    std::vector<bool> isHidden;
    for (int i = 0; i < rules.ArrowCount(); ++i) {
        for (const GridIndex dot : rules.Dots(i)) owners[{dot.X, dot.Y}] = i;
        const GridIndex head = rules.Dots(i).back();
        isHidden.push_back(shape.IsCore(head.X, head.Y));
    }
    AroundPicture around;
    for (int arrow = 0; arrow < rules.ArrowCount(); ++arrow) {
        std::vector<int> needed{arrow};  // this arrow and all that must leave before it
        for (std::size_t next = 0; next < needed.size(); ++next) {
            for (const GridIndex dot : rules.Ray(needed[next])) {
                const auto owner = owners.find({dot.X, dot.Y});
                if (owner == owners.end() || std::ranges::count(needed, owner->second) > 0) continue;
                needed.push_back(owner->second);
            }
        }
        const auto hidden = std::ranges::count_if(needed, [&](int each) { return isHidden[each]; });
        if (!isHidden[arrow]) {
            around.Barred += hidden > 0;
            continue;
        }
        const auto others = std::ranges::count(isHidden, false) - (std::ssize(needed) - hidden);
        around.Left = std::max(around.Left, static_cast<int>(others));
    }
    return around;
}

/// Finds devices on which the level isn't seen whole at its beginning. Players lose lives there to arrows
/// that they can't see.
std::vector<std::string> CheckWhole(const LevelData& level) {
    std::vector<std::string> faults;
    for (const auto& [device, name, open] : Screens) {
        const gameplay::BoardPlacement placement{
            {static_cast<float>(level.FieldWidth), static_cast<float>(level.FieldHeight)}, open};
        if (!placement.StandsWhole()) faults.push_back(Format("begins cut off on a {0}", name));
    }
    return faults;
}

std::vector<std::string> CheckFirstLevels(const LevelData& level) {
    std::vector<std::string> faults;
    if (level.FieldWidth > FirstWidth || level.FieldHeight > FirstHeight) {
        faults.push_back("too large for a player who doesn't know how to zoom");
    }
    if (level.Id != 1) return faults;
    const gameplay::ReleaseRules rules(level);
    if (rules.Releasable().size() != level.Arrows.size()) faults.push_back("not every arrow is free");
    const GridIndex middle{rules.Width() / 2, rules.Height() / 2};
    bool isCovered = false;
    for (int i = 0; i < rules.ArrowCount(); ++i) {
        const auto dots = rules.Dots(i);
        isCovered |= std::ranges::find(dots, middle) != dots.end();
    }
    if (!isCovered) faults.push_back("no arrow in the middle, where the hand of the first lesson points");
    return faults;
}

void AddSlips(const LevelData& level, std::vector<LevelFault>& faults) {
    const Slips slips = LostBySlips(level);
    for (std::size_t on = 0; on < Screens.size(); ++on) {
        if (slips[on] <= MostSlips) continue;
        faults.push_back({level.Id,
            Format("fingers alone lose it {0:0} % of the time on a {1}", 100 * slips[on], Screens[on].Name)});
    }
}

}  // namespace

std::vector<LevelFault> CheckEach(
    std::span<const LevelData> levels, std::span<const Recipe> plan, bool mayHaveGaps) {
    std::vector<LevelFault> faults;
    std::map<std::vector<std::vector<int>>, int> seen;
    for (const LevelData& level : levels) {
        const auto add = [&](std::string text) { faults.push_back({level.Id, std::move(text)}); };
        for (std::string& text : CheckLevel(level)) add(std::move(text));
        if (!CheckWhole(level).empty()) continue;  // measuring such a large level would take minutes

        const auto recipe =
            std::ranges::find_if(plan, [&](const Recipe& each) { return each.Level == level.Id; });
        const Shape shape =
            recipe != plan.end() ? recipe->Dots : Shape::Full(level.FieldWidth, level.FieldHeight);
        // A level drawn by hand can have gaps, except for the first ones, which teach the game.
        const int misplaced = (mayHaveGaps || level.Id > FirstLevels) && recipe == plan.end()
                                  ? 0
                                  : CountMisplacedDots(gameplay::ReleaseRules(level), shape);
        if (misplaced > 0) {
            add(Format("{0} dots differ from the planned shape", misplaced));
        }
        if (recipe != plan.end() && recipe->Dots.HasCore() && recipe->About.Whole != 1) {
            const auto [left, barred] = LookAroundPicture(gameplay::ReleaseRules(level), recipe->Dots);
            if (barred > 0) add(Format("{0} arrows can only leave after its picture", barred));
            if (4 * left > static_cast<int>(level.Arrows.size()))
                add(Format("its picture leaves {0} arrows too early", left));
        }
        const double difficulty = Measure(level).Difficulty;
        // If the plan gives a number of mistakes, that number counts instead of the difficulty.
        const bool isGraded = recipe != plan.end() && recipe->About.Mistakes == 0;
        if (isGraded && std::abs(difficulty - recipe->Difficulty) > DifficultyMargin) {
            add(Format("difficulty {0:0.0}, planned {1:0.0}", difficulty, recipe->Difficulty));
        }
        AddSlips(level, faults);
        const auto [same, isNew] = seen.emplace(LooksOf(level), level.Id);
        if (!isNew) add(Format("the same as level {0}", same->second));
    }
    return faults;
}

std::vector<std::string> CheckLevel(const LevelData& level) {
    std::vector<std::string> faults = CheckRecord(level);
    if (faults.empty()) faults = CheckWhole(level);
    if (!faults.empty()) return faults;
    const Measures measures = Measure(level);
    faults = FaultsOfPlay(level, measures);
    const gameplay::LevelDifficulty difficulty = Classify(level);
    if (level.Difficulty != difficulty) {
        faults.push_back(Format("plays as {0}, says {1}",
            engine::NameOf(difficulty),
            engine::NameOf<gameplay::LevelDifficulty>(level.Difficulty)));
    }
    return faults;
}

std::vector<LevelFault> CheckLevels(std::span<const LevelData> levels, std::span<const Recipe> plan) {
    std::vector<LevelFault> faults = CheckEach(levels, plan, false);
    for (std::size_t i = 0; i < levels.size(); ++i) {
        const LevelData& level = levels[i];
        const auto add = [&](std::string text) { faults.push_back({level.Id, std::move(text)}); };
        if (level.Id != (i > 0 ? levels[i - 1].Id : 0) + 1) add("a number before it is missing");
        if (level.Id <= FirstLevels) {
            for (std::string& text : CheckFirstLevels(level)) add(std::move(text));
        }
        if (level.Id == PinchLevel && level.FieldHeight > MostRowsAboveWords)
            add(Format("has {0} rows: above the lesson on pinching there is room for {1}",
                level.FieldHeight,
                MostRowsAboveWords));
        const bool isAfterPeak = level.Id > FirstPeak && (level.Id % 10 == 6 || level.Id % 10 == 0);
        if (isAfterPeak && i > 0 && Measure(level).Difficulty > Measure(levels[i - 1]).Difficulty - PeakDrop)
            add("no rest after a hard level");
    }
    if (levels.size() < FewestLevels) {
        faults.push_back({0, Format("{0} levels, {1} are wanted", levels.size(), FewestLevels)});
    }
    return faults;
}

std::vector<LevelFault> CheckDays(std::span<const LevelData> levels, std::span<const Recipe> plan) {
    std::vector<LevelFault> faults = CheckEach(levels, plan, false);
    for (const Recipe& recipe : plan) {
        const auto level = std::ranges::find(levels, recipe.Level, &LevelData::Id);
        if (level == levels.end()) {
            faults.push_back({recipe.Level, "no such level"});
            continue;
        }
        constexpr auto ofSundays = gameplay::LevelDifficulty::Medium;
        if (WeekdayOf(recipe.Level) == "sunday" && level->Difficulty != ofSundays)
            faults.push_back({recipe.Level,
                Format("players read the same word on all Sundays: {0}", engine::NameOf(ofSundays))});
        if (!CheckWhole(*level).empty()) continue;  // measuring such a large level would take minutes
        constexpr double margin = 0.8;  // mistakes; a larger difference would suit another weekday
        const double mistakes = WatchPeoplePlay(*level).Mistakes;
        if (std::abs(mistakes - recipe.About.Mistakes) > margin) {
            faults.push_back(
                {recipe.Level, Format("{0:0.0} mistakes, planned {1:0.0}", mistakes, recipe.About.Mistakes)});
        }
    }
    return faults;
}

std::vector<std::string> CheckLevelPack(std::string_view pack) {
    const std::string_view payload = gameplay::PackageIn(pack);
    if (payload.empty()) return {"too short for a level pack"};
    std::vector<std::string> faults;
    if (!core::Crc32Algorithm::IsValidWithCrcAtEnd(pack)) faults.push_back("the checksum is wrong");
    platform::RPKPackageParser package;
    if (!package.Initialize(std::string(payload))) {
        faults.push_back("no package between version and checksum");
        return faults;
    }
    if (package.Resources().empty()) faults.push_back("there are no levels in it");
    std::size_t known = 0;
    for (int id = 0; id < HighestNumber && known < package.Resources().size(); ++id) {
        const std::string name = std::to_string(id);
        if (!package.ContainsHash(platform::HashValue::Hash(name))) continue;
        ++known;
        const auto bytes = package.ResourceBytes(name);
        const auto level = core::ReadRecord<gameplay::LevelData>(bytes.value_or(""));
        for (const std::string& fault :
            level ? CheckLevel(*level) : gameplay::LevelDataValidator::Validate(nullptr)) {
            faults.push_back(engine::Format("level {0}: {1}", id, fault));
        }
    }
    if (known < package.Resources().size()) {
        faults.push_back(engine::Format("{0} resources aren't levels", package.Resources().size() - known));
    }
    return faults;
}

}  // namespace tools
