#include "events/core/reports/PlayReports.h"

namespace events {

void ReportLevel(const AnalyticsEventMeta& event,
    LevelMoment moment,
    const EventPlayRequest& level,
    std::uint32_t stage,
    std::uint32_t seconds,
    const platform::EventParams& more) {
    if (moment == LevelMoment::Moved) return;
    if (moment == LevelMoment::Started) {
        return event.Send("lo_level_start", {level.LevelNum, level.LevelId, stage, level.Difficulty}, more);
    }
    event.Send(moment == LevelMoment::Won ? "lo_level_finish" : "lo_level_lose",
        {seconds, level.LevelNum, level.LevelId, /*boosters*/ "", stage, level.Difficulty},
        more);
}

void ReportClaim(const AnalyticsEventMeta& event,
    std::uint32_t secondsSinceStart,
    std::optional<std::uint32_t> award,
    const std::vector<EventsReward>& rewards,
    std::optional<std::uint32_t> avatar) {
    std::string claimed;
    const auto add = [&](std::string_view what, std::uint32_t count) {
        if (!claimed.empty()) claimed += ',';
        claimed += std::string(what) + ':' + std::to_string(count);
    };
    if (award) add("award", *award);
    for (const EventsReward& reward : rewards) add(engine::NameOf(reward.RewardType), reward.Amount);
    if (avatar) add("avatar", *avatar);
    if (!claimed.empty()) event.Send("lo_reward_claim", {secondsSinceStart, claimed});
}

}  // namespace events
