#include "events/preparation/balance/Balance.h"

#include "engine/base/Format.h"
#include "events/core/packages/EventPackages.h"
#include "events/core/packages/VariantsTable.h"
#include "events/preparation/field/FieldLook.h"

#include <algorithm>
#include <limits>
#include <set>
#include <string_view>
#include <unordered_map>
#include <utility>

namespace events::preparation {

namespace {

using Ids = std::vector<std::uint32_t>;

/// Collects faults as reports write them: "levels_null,steps_null".
class Tokens {
public:
    void Add(bool isFaulty, std::string token) {
        if (isFaulty) _all += (_all.empty() ? "" : ",") + std::move(token);
    }
    std::string All() const { return _all; }

private:
    std::string _all;
};

template <class Step>
bool IsEmpty(const Step& step) {
    return step.HideItemIds.empty() && step.ShowItemIds.empty();
}

std::string FaultsOf(const LevelBalance& level, bool needsId, bool isLast) {
    Tokens faults;
    faults.Add(needsId && level.LevelId.empty(), "level_id_null");
    faults.Add(isLast && IsEmpty(level), "last_level_no_items");
    return faults.All();
}

/// For each level, the index of the next one with the same id. 0: there is none.
std::vector<std::size_t> NextWithSameId(const std::vector<LevelBalance>& levels) {
    std::vector<std::size_t> next(levels.size());
    std::unordered_map<std::string_view, std::size_t> later;
    for (std::size_t i = levels.size(); i-- > 0;) next[i] = std::exchange(later[levels[i].LevelId], i);
    return next;
}

std::string FaultsOf(const StepBalance& step) {
    Tokens faults;
    faults.Add(IsEmpty(step), "step_no_items");
    faults.Add(step.Points == 0, "step_points_zero");
    return faults.All();
}

template <class Step>
std::string UnknownItems(const Step& step, const std::set<std::uint32_t>& known) {
    Tokens faults;
    const auto check = [&](const char* list, const Ids& ids) {
        for (std::size_t i = 0; i < ids.size(); ++i) {
            if (!known.contains(ids[i])) faults.Add(true, engine::Format("{0}_item_{1}_id_invalid", list, i));
        }
    };
    check("hide", step.HideItemIds);
    check("show", step.ShowItemIds);
    check("final_hide", step.FinalHideItemIds);
    return faults.All();
}

/// Calls `use` for each level in the balance, or for each step in events that count points.
template <class F>
void ForEachStep(const SegmentBalance& balance, LevelsMode mode, F use) {
    if (mode == LevelsMode::ScorePoints) {
        for (const StepBalance& step : balance.Steps) use(step);
    } else {
        for (const LevelBalance& level : balance.Levels) use(level);
    }
}

}  // namespace

std::string EventBalance::Faults() const {
    Tokens faults;
    faults.Add(!LevelsMode.IsKnown(), "wrong_levels_mode");
    faults.Add(!FinishEventMode.IsKnown(), "wrong_finish_event_mode");
    return faults.All();
}

std::string SegmentBalance::Faults(std::span<const LevelsMode> modes) const {
    const auto has = [&](LevelsMode mode) { return std::ranges::find(modes, mode) != modes.end(); };
    const bool needsIds = has(LevelsMode::Default);
    Tokens faults;
    faults.Add(Levels.empty() && Steps.empty(), "levels_and_steps_null");
    if (needsIds || has(LevelsMode::AnyLevel)) {
        faults.Add(Levels.empty(), "levels_null");
        const std::vector<std::size_t> next = NextWithSameId(Levels);
        int pairsLeft = 1000;  // a small package can have billions of them
        for (std::size_t i = 0; i < Levels.size(); ++i) {
            const std::string fault = FaultsOf(Levels[i], needsIds, i + 1 == Levels.size());
            faults.Add(!fault.empty(), engine::Format("levels_{0}_{1}", i, fault));
            for (std::size_t j = next[i]; needsIds && j != 0 && pairsLeft > 0; j = next[j], --pairsLeft) {
                faults.Add(true, engine::Format("levels_same_id_{0}_{1}", i, j));
            }
        }
    }
    if (has(LevelsMode::ScorePoints)) {
        faults.Add(Steps.empty(), "steps_null");
        std::uint64_t points = 0;
        for (std::size_t i = 0; i < Steps.size(); ++i) {
            const std::string fault = FaultsOf(Steps[i]);
            faults.Add(!fault.empty(), engine::Format("steps_{0}_{1}", i, fault));
            points += Steps[i].Points;
        }
        faults.Add(points > std::numeric_limits<std::int32_t>::max(), "steps_points_sum_too_big");
    }
    return faults.All();
}

std::string SegmentBalance::FaultsWith(const FieldLook& field) const {
    std::set<std::uint32_t> known;
    for (const FieldItem& item : field.Items) known.insert(item.Id);
    for (const FieldLight& light : field.Lighting) known.insert(light.Id);
    Tokens faults;
    for (const LevelsMode mode : {LevelsMode::Default, LevelsMode::ScorePoints}) {
        std::size_t index = 0;
        ForEachStep(*this, mode, [&](const auto& step) {
            const std::string fault = UnknownItems(step, known);
            const char* list = mode == LevelsMode::ScorePoints ? "steps" : "levels";
            faults.Add(!fault.empty(), engine::Format("{0}_{1}_{2}", list, index++, fault));
        });
    }
    return faults.All();
}

std::vector<std::uint32_t> SegmentBalance::StartItems(LevelsMode mode) const {
    Ids start = StartItemIds;
    std::set<std::uint32_t> known(start.begin(), start.end());  // there from the start, or shown by a step
    ForEachStep(*this, mode, [&](const auto& step) {
        for (const Ids* hidden : {&step.HideItemIds, &step.FinalHideItemIds}) {
            for (const std::uint32_t id : *hidden) {
                if (known.insert(id).second) start.push_back(id);
            }
        }
        known.insert(step.ShowItemIds.begin(), step.ShowItemIds.end());
    });
    return start;
}

std::vector<FieldStep> SegmentBalance::FieldSteps(LevelsMode mode) const {
    std::vector<FieldStep> steps;
    std::int32_t from = 0, next = 0;
    ForEachStep(*this, mode, [&](const auto& step) {
        if constexpr (requires { step.Points; }) {
            next += static_cast<std::int32_t>(step.Points);
        } else {
            ++next;
            if (IsEmpty(step) && step.FinalHideItemIds.empty()) return;
        }
        steps.push_back({from, next - 1, step.HideItemIds, step.ShowItemIds, step.FinalHideItemIds});
        from = next;
    });
    return steps;
}

std::int32_t SegmentBalance::IndexOf(const std::string& levelId) const {
    const auto found = std::ranges::find(Levels, levelId, &LevelBalance::LevelId);
    return levelId.empty() || found == Levels.end() ? -1 : static_cast<std::int32_t>(found - Levels.begin());
}

engine::Result<Balance> Balance::Read(
    const LevelsPackage& levels, const Wanted& wanted, const Report& report) {
    Balance balance;
    const auto tell = [&](const std::string& object, const char* reason, const std::string& fault) {
        report(object, reason, engine::Format(", variant: {0}, error: '{1}'", balance.Index, fault));
    };
    const auto fail = [&](const std::string& object, const char* reason, const std::string& fault) {
        tell(object, reason, fault);
        return engine::Fail(object + ": " + fault);
    };
    const auto index = VariantsTable::Select(levels, wanted.Variant);
    if (!index) {
        const std::string message =
            engine::Format(". variant_index: {0}, error: '{1}'", wanted.Variant, index.Fault());
        report("balance_variant_table", "invalid_value", message);
        return engine::Fail("balance_variant_table" + message);
    }
    balance.Index = *index;
    const std::string variant = balance.Index == 0 ? "" : "_" + std::to_string(balance.Index);

    const std::string name = "balance" + variant;
    const auto read = []<class T>(const std::string& bytes, T& record) {
        auto found = core::ReadRecord<T>(bytes);
        if (found) record = std::move(*found);
        return found ? std::string() : found.Fault().Reason;
    };
    const auto bytes = levels.Read(name);
    if (!bytes) {
        report(name, "no_data", ", variant: " + std::to_string(balance.Index));
        return engine::Fail(name + ": it is missing");
    }
    if (const auto fault = read(*bytes, balance.Event); !fault.empty())
        return fail(name, "parse_error", fault);
    if (const auto fault = balance.Event.Faults(); !fault.empty()) return fail(name, "invalid_value", fault);

    std::vector<LevelsMode> modes{balance.Event.LevelsMode};
    const auto stored = wanted.StoredMode ? wanted.StoredMode(balance.Index) : std::nullopt;
    if (stored && *stored != modes.front()) modes.push_back(*stored);

    const auto segmentName = [&](std::uint32_t segment) {
        return "segment" + (variant.empty() ? "" : variant + "_") + std::to_string(segment);
    };
    std::string object = segmentName(wanted.Segment);
    auto segment = levels.Read(object);
    if (!segment) {
        tell(object, "invalid_value", "missing segment");
        if (wanted.Segment == 0) return engine::Fail(object + ": it is missing");
        object = segmentName(0);
        segment = levels.Read(object);
        if (!segment) return fail(object, "no_data", "missing default segment");
    }
    if (const auto fault = read(*segment, balance.Segment); !fault.empty())
        return fail(object, "parse_error", fault);
    if (const auto fault = balance.Segment.Faults(modes); !fault.empty())
        return fail(object, "invalid_value", fault);
    return balance;
}

}  // namespace events::preparation
