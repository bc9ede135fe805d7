#include "events/core/reports/EventsCoreAnalytics.h"

#include "platform/analytics/QuellMoorAnalytics.h"

#include <algorithm>

namespace events {

namespace {

using platform::EventParams;

constexpr std::uint16_t totalSteps = 6;
constexpr std::size_t longestText = 128;

void Send(const char* event, EventParams values, const EventParams& more = {}) {
    for (const auto& [key, value] : more) {
        const bool isThere =
            std::ranges::any_of(values, [&](const auto& present) { return present.first == key; });
        if (!isThere) values.emplace_back(key, value);
    }
    platform::QuellMoorAnalytics::SendEvent(event, values);
}

/// Most reports begin with whose event they are about.
EventParams About(const AnalyticsEventMeta& event, EventParams values) {
    EventParams all{
        {"id", event.AnalyticsId},
        {"uid", event.EventId},
        {"lo_type", event.EventTypeName},
    };
    std::ranges::move(values, std::back_inserter(all));
    all.emplace_back("module_ver", event.ModuleVersion);
    return all;
}

/// What the player does in an event.
void Tell(const char* name, const AnalyticsEventMeta& event, EventParams values, EventParams more = {}) {
    more.insert(more.begin(), event.Additions.begin(), event.Additions.end());
    Send(name, About(event, std::move(values)), more);
}

void LevelEnd(const char* name,
    const EventPlayRequest& level,
    const AnalyticsEventMeta& event,
    std::uint32_t segment,
    std::uint32_t stage,
    std::uint32_t seconds,
    const EventParams& more) {
    Tell(name,
        event,
        {
            {"time_1s", seconds},
            {"level_num", level.LevelNum},
            {"level_id", level.LevelId},
            {"boosters", ""},
            {"segment_id", segment},
            {"stage", stage},
            {"difficulty_level", level.Difficulty},
        },
        more);
}

EventParams BannerValues(std::uint32_t segment, bool isReady, std::string_view type) {
    return {
        {"segment_id", segment},
        {"state", isReady ? "ready" : "loading"},
        {"type", type.empty() ? "standard" : type},
    };
}

std::string LowerCase(std::string_view text) {
    std::string lower(text);
    std::ranges::transform(lower, lower.begin(), [](unsigned char c) { return std::tolower(c); });
    return lower;
}

}  // namespace

void EventsCoreAnalytics::Screen(
    const Meta& event, Text screen, Text placement, std::uint32_t segment, const More& more) {
    Tell("lo_screen", event, {{"type", screen}, {"placement", placement}, {"segment_id", segment}}, more);
}

void EventsCoreAnalytics::ScreenAction(
    const Meta& event, Text screen, Text action, std::uint32_t segment, const More& more) {
    Tell("lo_screen_action", event, {{"type", screen}, {"action", action}, {"segment_id", segment}}, more);
}

void EventsCoreAnalytics::ShowLoading(const Meta& event) {
    Send("lo_show_loading", About(event, {}));
}

void EventsCoreAnalytics::DownloadError(const Meta& event, Text object, Text reason, Text message, Text url) {
    Send("lo_download_error",
        About(event, {{"object", object}, {"reason", reason}, {"message", message}, {"url", url}}));
}

void EventsCoreAnalytics::ValidationError(const Meta& event, Text object, Text message) {
    Send("lo_validation_error", About(event, {{"object", object}, {"message", message}}));
}

void EventsCoreAnalytics::DownloadSuccess(const Meta& event,
    std::uint32_t seconds,
    float freeMegabytes,
    Text url,
    EventPackageType package,
    bool isUpdate) {
    Send("lo_package_download_success",
        About(event,
            {
                {"time_1s", seconds},
                {"disk_space", freeMegabytes},
                {"url", url},
                {"category", LowerCase(engine::NameOf(package))},
                {"update", isUpdate ? "true" : "false"},
            }));
}

void EventsCoreAnalytics::AvailabilityChanged(Text kind, Text version, Text state, bool areNewAllowed) {
    Send("lo_availability",
        {
            {"lo_type", kind},
            {"state", state},
            {"result", areNewAllowed ? "on" : "off"},
            {"module_ver", version},
        });
}

void EventsCoreAnalytics::EventStateChanged(
    const Meta& event, EventState state, std::uint32_t segment, Text message, const More& more) {
    Send("lo_state",
        {
            {"state", state},
            {"id", event.AnalyticsId},
            {"uid", event.EventId},
            {"lo_type", event.EventTypeName},
            {"segment_id", segment},
            {"message", message},
            {"module_ver", event.ModuleVersion},
        },
        more);
}

void EventsCoreAnalytics::EventStart(const Meta& event, std::uint32_t segment, const More& more) {
    Tell("lo_start", event, {{"segment_id", segment}}, more);
}

void EventsCoreAnalytics::EventFinish(
    const Meta& event, Text reason, std::uint32_t stage, std::uint32_t segment, const More& more) {
    Tell("lo_finish", event, {{"reason", reason}, {"stage", stage}, {"segment_id", segment}}, more);
}

void EventsCoreAnalytics::ShowBanner(
    const Meta& event, std::uint32_t segment, bool isReady, Text type, const More& more) {
    Tell("lo_show_banner", event, BannerValues(segment, isReady, type), more);
}

void EventsCoreAnalytics::ClickBanner(const Meta& event, std::uint32_t segment, Text type) {
    Tell("lo_banner_click", event, BannerValues(segment, true, type));
}

void EventsCoreAnalytics::Deeplink(const Meta& event, Text url, bool isOpened) {
    Tell("lo_deeplink", event, {{"url", url}, {"result", isOpened ? 1 : 0}});
}

void EventsCoreAnalytics::Onboarding(const Meta& event, Text step) {
    Tell("lo_onboarding", event, {{"step", step}, {"total_steps", totalSteps}});
}

void EventsCoreAnalytics::LevelStart(const EventPlayRequest& level,
    const Meta& event,
    std::uint32_t segment,
    std::uint32_t stage,
    const More& more) {
    Tell("lo_level_start",
        event,
        {
            {"level_num", level.LevelNum},
            {"level_id", level.LevelId},
            {"segment_id", segment},
            {"stage", stage},
            {"difficulty_level", level.Difficulty},
        },
        more);
}

void EventsCoreAnalytics::LevelFinish(const EventPlayRequest& level,
    const Meta& event,
    std::uint32_t segment,
    std::uint32_t stage,
    std::uint32_t seconds,
    const More& more) {
    LevelEnd("lo_level_finish", level, event, segment, stage, seconds, more);
}

void EventsCoreAnalytics::LevelLose(const EventPlayRequest& level,
    const Meta& event,
    std::uint32_t segment,
    std::uint32_t stage,
    std::uint32_t seconds,
    const More& more) {
    LevelEnd("lo_level_lose", level, event, segment, stage, seconds, more);
}

void EventsCoreAnalytics::StageFinish(
    const Meta& event, std::uint32_t segment, std::uint32_t stage, std::uint32_t seconds, const More& more) {
    Tell("lo_stage_finish", event, {{"time_1s", seconds}, {"segment_id", segment}, {"stage", stage}}, more);
}

void EventsCoreAnalytics::RewardClaim(const Meta& event,
    std::uint32_t segment,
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
    if (claimed.empty()) return;
    Tell("lo_reward_claim",
        event,
        {{"time_1s", secondsSinceStart}, {"segment_id", segment}, {"message", claimed}});
}

void EventsCoreAnalytics::WidgetShow(const Meta& event, const More& more) {
    Tell("lo_widget", event, {}, more);
}

void EventsCoreAnalytics::WidgetAction(const Meta& event, Text action, const More& more) {
    Tell("lo_widget_action", event, {{"action", action}}, more);
}

void EventsCoreAnalytics::HandledException(
    const Meta& module, Text source, Text reason, Text object, Text message) {
    source.remove_prefix(source.size() - std::min(source.size(), longestText));
    EventParams values{
        {"module", module.EventTypeName},
        {"version", module.ModuleVersion},
        {"source", source},
        {"reason", reason},
    };
    if (!object.empty()) values.emplace_back("object", object);
    if (!message.empty()) values.emplace_back("message", message.substr(0, longestText));
    Send("game_handled_exception", std::move(values));
}

}  // namespace events
