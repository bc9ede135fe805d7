#include "tools/content/EventBalance.h"

#include "core/serializer/Records.h"
#include "engine/data/ValueText.h"
#include "events/core/life/StagesBalance.h"

#include <algorithm>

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
    bool IsSet(std::string_view name) const {
        const std::string* text = _plan.Event.Attribute(name);
        return text && *text == "true";
    }

private:
    const EventPlan& _plan;
};

/// Maps and postcards.
std::string MakeStages(const EventPlan& plan) {
    const PlanReader read(plan);
    events::StagesBalance balance{.Meta = {read.IsSet("universal"), read.IsSet("preview")}};
    std::size_t next = 0;
    const auto addGifts = [&](const XmlElement& place) {
        for (const XmlElement& child : place.Children) {
            const std::uint32_t level = read.Number(child, "level");
            if (child.Name == "gift") {
                balance.Rewards.push_back(
                    {events::EventsRewardType::Hints, level, read.Number(child, "hints")});
            } else if (child.Name == "avatar") {
                balance.Avatars.push_back({read.Number(child, "id"), level});
            } else if (child.Name != "stage") {
                read.Fail(child, "an event has no <" + child.Name + ">");
            } else {
                continue;
            }
            if (level == 0 || level > plan.Levels.size()) read.Fail(child, "there is no such level");
        }
    };
    addGifts(plan.Event);
    for (const XmlElement& child : plan.Event.Children) {
        if (child.Name != "stage") continue;
        events::StagesBalance::Stage& stage = balance.Stages.emplace_back();
        for (std::uint32_t left = read.Number(child, "levels"); left > 0; --left) {
            if (next == plan.Levels.size()) read.Fail(child, "there are fewer levels than that");
            const gameplay::LevelData& level = plan.Levels[next++];
            stage.Levels.push_back({.LevelId = std::to_string(level.Id),
                .Difficulty = static_cast<std::uint32_t>(level.Difficulty)});
        }
        balance.Awards.push_back({read.AwardOf(child), static_cast<std::uint32_t>(next)});
        addGifts(child);
    }
    if (next < plan.Levels.size()) read.Fail(plan.Event, "more levels are drawn than the stages have");
    const auto bytes = core::WriteRecord(balance);
    if (!bytes) read.Fail(plan.Event, bytes.Fault());
    return *bytes;
}

constexpr struct {
    std::string_view Kind;
    const char* Name;  // of the balance in the package
    std::string (*Make)(const EventPlan& plan);
} balances[] = {
    {"map", "map_simple_balance", &MakeStages},
    {"postcard", "postcard_balance", &MakeStages},
};

}  // namespace

platform::RpkResource MakeBalance(const EventPlan& plan) {
    const std::string* kind = plan.Event.Attribute("kind");
    for (const auto& balance : balances) {
        if (kind && *kind == balance.Kind) return {balance.Name, balance.Make(plan)};
    }
    throw engine::ContentError(plan.File, plan.Event.Line, "no kind of events, or an unknown one");
}

}  // namespace tools
