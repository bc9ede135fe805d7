#include "tools/content/EventBalance.h"

#include "core/serializer/Records.h"
#include "engine/base/Format.h"
#include "engine/data/ValueText.h"
#include "events/core/life/EventType.h"
#include "events/core/life/StagesBalance.h"
#include "events/preparation/balance/Balance.h"

#include <algorithm>
#include <array>
#include <map>
#include <set>
#include <span>
#include <sstream>
#include <utility>

namespace tools {

namespace {

using engine::XmlElement;

class PlanReader {
public:
    explicit PlanReader(const EventPlan& plan) : _plan(plan) {}

    [[noreturn]] void Fail(const XmlElement& at, const std::string& why) const {
        throw engine::ContentError(_plan.File, at.Line, why);
    }
    std::uint32_t Number(const XmlElement& at, std::string_view name, std::uint32_t standard = 0) const {
        const std::string* text = at.Attribute(name);
        std::int64_t number = 0;
        if (!text) return standard;
        if (!engine::ParseWhole(*text, number) || number < 0 || number > UINT32_MAX)
            Fail(at, std::string(name) + "=\"" + *text + "\" isn't a number");
        return static_cast<std::uint32_t>(number);
    }
    std::uint32_t AwardOf(const XmlElement& at) const {
        const std::string* name = at.Attribute("award");
        const auto found = std::ranges::find(_plan.Awards, name ? *name : "", &PlannedAward::Name);
        if (found == _plan.Awards.end()) Fail(at, "no award, or none of those in awards.xml");
        return found->Value;
    }
    /// Reads a number that must be at least 1: otherwise a stage would be over before it begins.
    std::uint32_t AtLeastOne(const XmlElement& at, std::string_view name, std::uint32_t standard = 0) const {
        const std::uint32_t number = Number(at, name, standard);
        if (number == 0) Fail(at, "a " + at.Name + " needs its " + std::string(name));
        return number;
    }
    /// Checks that the event plays all levels in its folder. Others may be left from the event that was
    /// copied.
    void CheckAllPlayed(std::size_t played) const {
        if (played < _plan.Levels.size())
            Fail(_plan.Event,
                engine::Format("it plays {0} levels, but there are {1}", played, _plan.Levels.size()));
    }
    /// Checks that the game knows all attributes of an element. An unknown one is probably misspelt.
    void CheckAttributes(const XmlElement& element) const {
        static constexpr struct {
            std::string_view Element, Attributes;
        } known[] = {{"Event", " kind leaves "},
            {"stage", " levels award background "},
            {"gift", " level hints "},
            {"step", " levels points items light hides "}};
        for (const auto& [name, attributes] : known) {
            if (element.Name != name) continue;
            for (const auto& attribute : element.Attributes) {
                if (element.Attribute(attribute.Name) != &attribute.Value)
                    Fail(element, "<" + element.Name + "> has '" + attribute.Name + "' twice");
                if (attributes.find(" " + attribute.Name + " ") == attributes.npos)
                    Fail(element, "<" + element.Name + "> has no attribute '" + attribute.Name + "'");
            }
        }
        for (const XmlElement& child : element.Children) CheckAttributes(child);
    }
    /// Whether the event's root element has this attribute. It can only have this value or be missing.
    bool Is(std::string_view name, std::string_view value) const {
        const std::string* text = _plan.Event.Attribute(name);
        if (text && *text != value)
            Fail(_plan.Event, std::string(name) + " is \"" + std::string(value) + "\", or left out");
        return text;
    }

private:
    const EventPlan& _plan;
};

/// A fault in words for authors. The game's own names for faults are for its log:
/// "stage[1]-wrong-levels-count".
std::string WordsFor(const std::string& fault) {
    static constexpr struct {
        std::string_view Token, Words;
    } known[] = {{"wrong-levels-count", "a card has 9, 16, 25 … or 225 levels"},
        {"amount-is-too-large", "nobody can have so many hints"},
        {"list-is-null-or-empty", "it needs a <stage>, at least"},
        {"levels_and_steps_null", "it needs a <step>, at least"}};
    for (const auto& [token, words] : known) {
        if (fault.find(token) != fault.npos) return std::string(words);
    }
    return fault;
}

std::string MakeStages(const EventPlan& plan) {
    const PlanReader read(plan);
    if (plan.Event.Attribute("leaves")) read.Fail(plan.Event, "only a preparation has 'leaves'");
    events::StagesBalance balance;
    std::vector<const XmlElement*> stages, gifts;  // in the balance's order
    std::size_t next = 0;
    // Levels are counted through the whole event, also for a gift in a stage.
    const auto addGifts = [&](const XmlElement& place, std::size_t first, std::size_t last) {
        for (const XmlElement& child : place.Children) {
            const std::uint32_t level = read.Number(child, "level");
            if (child.Name == "gift") {
                gifts.push_back(&child);
                balance.Rewards.push_back(
                    {events::EventsRewardType::Hints, level, read.AtLeastOne(child, "hints")});
            } else if (child.Name != "stage") {
                read.Fail(child, "an event has no <" + child.Name + ">");
            } else {
                continue;
            }
            if (level == 0 || level > plan.Levels.size()) read.Fail(child, "there is no such level");
            if (level < first || level > last)
                read.Fail(child, engine::Format("this stage has the levels {0} to {1}", first, last));
        }
    };
    addGifts(plan.Event, 1, plan.Levels.size());
    for (const XmlElement& child : plan.Event.Children) {
        if (child.Name != "stage") continue;
        stages.push_back(&child);
        const std::size_t first = next + 1;
        events::StagesBalance::Stage& stage = balance.Stages.emplace_back();
        for (std::uint32_t left = read.AtLeastOne(child, "levels"); left > 0; --left) {
            if (next == plan.Levels.size())
                read.Fail(child, engine::Format("there are only {0} levels", plan.Levels.size()));
            const gameplay::LevelData& level = plan.Levels[next++];
            stage.Levels.push_back({.LevelId = std::to_string(level.Id),
                .Difficulty = static_cast<std::uint32_t>(level.Difficulty),
                .BackgroundId = read.Number(child, "background")});
        }
        const std::uint32_t award = read.AwardOf(child);
        const auto isGiven = [award](const auto& earlier) { return earlier.AwardValue == award; };
        if (std::ranges::any_of(balance.Awards, isGiven))
            read.Fail(child, "an earlier stage has given that award");
        balance.Awards.push_back({award, static_cast<std::uint32_t>(next)});
        addGifts(child, first, next);
    }
    read.CheckAllPlayed(next);
    if (std::string fault = plan.Kind->FaultsOfBalance(balance); !fault.empty()) {
        fault = fault.substr(0, fault.find(','));  // the first one; the others would have other lines
        const std::size_t index = fault.find_first_of("0123456789");
        const auto& places = fault.starts_with("reward") ? gifts : stages;
        read.Fail(
            index == fault.npos ? plan.Event : *places[std::stoul(fault.substr(index))], WordsFor(fault));
    }
    const auto bytes = core::WriteRecord(balance);
    if (!bytes) read.Fail(plan.Event, bytes.Fault());
    return *bytes;
}

// ---- Preparations

using events::preparation::LevelsMode;

constexpr std::pair<std::string_view, LevelsMode> Modes[] = {
    {"", LevelsMode::Default}, {"levels", LevelsMode::AnyLevel}, {"points", LevelsMode::ScorePoints}};

/// The ids of the things on a preparation's field, by name. Lights have names of their own, and things that
/// shine by themselves count as lights.
class FieldNames {
public:
    FieldNames(const PlanReader& read, const XmlElement& screen) : _read(read) {
        for (const std::string_view list : {"items", "lighting"}) {
            const XmlElement* things = screen.Child(list);
            for (const XmlElement& thing : things ? things->Children : std::vector<XmlElement>()) {
                const std::string *name = thing.Attribute("name"), *animation = thing.Attribute("animation");
                const bool isLight = list == "lighting" || (animation && *animation == "lighting");
                if (name) _ids.emplace(std::pair(*name, isLight), _read.Number(thing, "id"));
            }
        }
    }
    /// The ids of all things in a list such as "table; chairs".
    std::vector<std::uint32_t> Find(const XmlElement& step, const char* attribute, bool isLight) const {
        std::vector<std::uint32_t> found;
        const std::string* names = step.Attribute(attribute);
        std::istringstream in(names ? *names : "");
        for (std::string word; std::getline(in, word, ';');) {
            const std::string name(engine::Trim(word));
            const auto [first, last] = _ids.equal_range(std::pair(name, isLight));
            if (first == last) _read.Fail(step, "the field has no '" + name + "'");
            for (auto id = first; id != last; ++id) found.push_back(id->second);
        }
        return found;
    }

    /// Finds things that no step brings. Their author has probably forgotten them.
    void CheckAllShown(const XmlElement& event, const std::set<std::uint32_t>& shown) const {
        for (const auto& [thing, id] : _ids) {
            if (!shown.contains(id)) _read.Fail(event, "no step brings '" + thing.first + "'");
        }
    }

private:
    const PlanReader& _read;
    std::multimap<std::pair<std::string, bool>, std::uint32_t> _ids;
};

std::vector<platform::RpkResource> MakeSteps(const EventPlan& plan, const std::string& counts) {
    using namespace events::preparation;
    const PlanReader read(plan);
    const FieldNames field(read, plan.Screen);
    const auto mode =
        std::ranges::find(Modes, counts, &std::pair<std::string_view, LevelsMode>::first)->second;
    // If levels outside the event count, too, the player wins the last one somewhere else, and can visit the
    // finished field afterwards.
    const bool stays = read.Is("leaves", "inTime") || mode != LevelsMode::Default;
    const EventBalance balance{mode, stays ? FinishEventMode::ByTime : FinishEventMode::Default};
    SegmentBalance segment;
    std::set<std::uint32_t> there, shown;
    std::size_t next = 0;
    for (const XmlElement& child : plan.Event.Children) {
        if (child.Name != "step") read.Fail(child, "a preparation has no <" + child.Name + ">");
        std::vector<std::uint32_t> show = field.Find(child, "items", false);
        const auto lights = field.Find(child, "light", true), hide = field.Find(child, "hides", false);
        show.insert(show.end(), lights.begin(), lights.end());
        for (const std::uint32_t id : hide) {
            there.erase(id);
            shown.insert(id);  // the game shows it from the start if no earlier step brings it
        }
        for (const std::uint32_t id : show) {
            if (!there.insert(id).second) read.Fail(child, "it brings what an earlier step has brought");
            shown.insert(id);
        }
        if (show.empty() && hide.empty()) read.Fail(child, "a step brings or hides something");
        const std::uint32_t levels = read.AtLeastOne(child, "levels", 1);
        if (mode == LevelsMode::ScorePoints) {
            constexpr std::uint32_t arrows = 25;  // the number of arrows in an average level
            segment.Steps.push_back({hide, show, {}, read.AtLeastOne(child, "points", arrows * levels)});
            continue;
        }
        for (std::uint32_t left = levels; left > 0; --left) {
            LevelBalance& level = segment.Levels.emplace_back();
            if (left == 1) {
                level.HideItemIds = hide;
                level.ShowItemIds = show;
            }
            if (mode == LevelsMode::AnyLevel) continue;
            if (next == plan.Levels.size())
                read.Fail(child, engine::Format("there are only {0} levels", plan.Levels.size()));
            level.LevelId = std::to_string(plan.Levels[next].Id);
            level.Difficulty = static_cast<std::uint32_t>(plan.Levels[next++].Difficulty);
        }
    }
    if (mode == LevelsMode::Default) read.CheckAllPlayed(next);
    field.CheckAllShown(plan.Event, shown);
    if (const std::string fault = segment.Faults(std::array{mode}); !fault.empty())
        read.Fail(plan.Event, WordsFor(fault));
    return {{"balance", core::WriteRecord(balance).ValueOr("")},
        {"segment0", core::WriteRecord(segment).ValueOr("")}};
}

/// Whether the event has stages. An event without stages is a preparation.
bool HasStages(const EventPlan& plan) {
    return !plan.Kind->Balance.empty();
}

}  // namespace

std::vector<std::string> WaysToCount(const EventPlan& plan) {
    std::vector<std::string> ways;
    for (const auto& [name, mode] : std::span(Modes).first(HasStages(plan) ? 1 : std::size(Modes)))
        ways.emplace_back(name);
    return ways;
}

std::vector<platform::RpkResource> MakeBalance(const EventPlan& plan, const std::string& counts) {
    PlanReader(plan).CheckAttributes(plan.Event);
    if (!HasStages(plan)) return MakeSteps(plan, counts);
    return {{std::string(plan.Kind->Balance), MakeStages(plan)}};
}

}  // namespace tools
