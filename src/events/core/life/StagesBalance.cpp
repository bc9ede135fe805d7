#include "events/core/life/StagesBalance.h"

#include "events/core/packages/EventPackages.h"
#include "gameplay/records/GameProfileManager.h"

#include <algorithm>

namespace events {

namespace {

std::string At(std::string_view what, std::size_t index, std::string_view fault) {
    return std::string(what) + "[" + std::to_string(index) + "]-" + std::string(fault);
}

std::string RewardFaults(const std::vector<StagesBalance::Reward>& rewards) {
    std::string faults;
    for (std::size_t i = 0; i < rewards.size(); ++i) {
        const auto& [type, level, amount] = rewards[i];
        const bool isTooMuch =
            type == EventsRewardType::Hints && amount > gameplay::GameProfileManager::MostHints;
        if (amount != 0 && !isTooMuch) continue;
        faults += (faults.empty() ? "reward-" : ",reward-") + std::to_string(i) +
                  (isTooMuch ? "-amount-is-too-large" : "-amount-is-zero");
    }
    return faults;
}

}  // namespace

std::uint32_t StagesBalance::LevelCount(std::size_t stages) const {
    std::uint32_t levels = 0;
    for (std::size_t i = 0; i < std::min(stages, Stages.size()); ++i) {
        levels += static_cast<std::uint32_t>(Stages[i].Levels.size());
    }
    return levels;
}

std::vector<EventsReward> StagesBalance::RewardsAt(std::uint32_t levelsWon) const {
    std::vector<EventsReward> rewards;
    for (const Reward& reward : Rewards) {
        if (reward.Level == levelsWon) rewards.push_back({reward.RewardType, reward.Amount});
    }
    return rewards;
}

std::optional<std::uint32_t> StagesBalance::AwardValueAt(std::uint32_t levelsWon) const {
    const auto award = std::ranges::find(Awards, levelsWon, &Award::Level);
    return award == Awards.end() ? std::nullopt : std::optional(award->AwardValue);
}

std::string StagesBalance::Faults(
    bool mayOneStageGiveMore, const std::function<std::string(const Stage&)>& faultOfStage) const {
    const auto awardFault = [&]() -> std::string {
        if (Awards.empty()) return "awards-list-is-null-or-empty";
        if (Stages.empty()) return "stages-list-is-null-or-empty";
        const bool givesMore = mayOneStageGiveMore && Stages.size() == 1;
        if (!givesMore && Awards.size() != Stages.size()) return "wrong-awards-count";
        std::size_t levels = 0;
        for (std::size_t i = 0; i < Stages.size(); ++i) {
            if (Stages[i].Levels.empty()) return At("stage", i, "list-is-null");
            if (faultOfStage) {
                if (const std::string fault = faultOfStage(Stages[i]); !fault.empty())
                    return At("stage", i, fault);
            }
            levels += Stages[i].Levels.size();
            if (givesMore) return Awards.back().Level == levels ? "" : "last-level-not-have-award";
            if (Awards[i].Level != levels) return At("award", i, "wrong-position");
        }
        return {};
    }();
    const std::string rewardFaults = RewardFaults(Rewards);
    return rewardFaults + (rewardFaults.empty() || awardFault.empty() ? "" : ",") + awardFault;
}

std::optional<StagesBalance> StagesBalance::Read(const LevelsPackage& levels,
    std::string_view name,
    std::uint8_t& segment,
    const std::function<std::string(const StagesBalance&)>& faultsOf,
    const std::function<void(const std::string& fault, bool isDamaged)>& report) {
    const auto read = [&](const std::string& path) -> std::optional<StagesBalance> {
        const auto fail = [&](const std::string& fault, bool isDamaged = false) {
            report(fault, isDamaged);
            return std::nullopt;
        };
        const auto bytes = levels.Read(path);
        if (!bytes) return fail("balance bytes are null. path: " + path);
        auto balance = core::ReadRecord<StagesBalance>(*bytes);
        if (!balance) return fail("cant deserialize. path: " + path + " e: " + balance.Fault().Reason, true);
        const std::string fault = faultsOf(*balance);
        if (!fault.empty()) return fail("path: " + path + ". error: " + fault);
        return std::move(*balance);
    };
    if (segment != 0) {
        if (auto own = read(std::string(name) + "_" + std::to_string(segment))) return own;
        segment = 0;
    }
    return read(std::string(name));
}

}  // namespace events
