#include "events/core/reports/EventReports.h"

#include "engine/data/ValueText.h"
#include "events/core/life/LiveEvent.h"

#include <algorithm>

namespace events {

std::string WaitMessage(const LiveEvent& event) {
    constexpr struct {
        EventPackageType Type;
        std::string_view Here, Valid, Missing;
    } packages[] = {
        {EventPackageType::Banner, "banner_downloaded", "banner_valid", "download_banner"},
        {EventPackageType::Resources, "res_downloaded", "res_valid", "download_packs"},
        {EventPackageType::Levels, "levels_downloaded", "levels_valid", "download_levels"},
        {EventPackageType::Localization, "loc_downloaded", "loc_valid", {}},
    };
    std::string message;
    const auto add = [&](std::string_view word) {
        if (word.empty()) return;
        if (!message.empty()) message += ',';
        message += word;
    };
    const EventPackages& files = event.Packages();
    if (event.Info().IsReportedAsSeen) {
        if (event.State() == GeneralState::Idle) add("wait_condition");
        for (const auto& package : packages) {
            if (!files.IsDownloaded(package.Type)) add(package.Missing);
        }
        return message;
    }
    if (event.Has(EventFlag::ConditionsPassed)) add("conditions_passed");
    if (files.IsDownloaded()) {
        add("all_downloaded");
    } else {
        for (const auto& package : packages) {
            if (files.IsDownloaded(package.Type)) add(package.Here);
        }
    }
    if (files.IsReady()) {
        add("all_valid");
    } else {
        for (const auto& package : packages) {
            if (files.IsReady(package.Type)) add(package.Valid);
        }
    }
    return message;
}

namespace {

/// Whether reports say that the event was skipped, because it began too late. Only kinds with
/// `IsReportedAsSeen` say so.
bool IsSkipped(const LiveEvent& event) {
    return event.Info().IsReportedAsSeen && event.BeganTooLate();
}

std::string BoosterList(const gameplay::UsedBoosters& boosters) {
    std::string text;
    for (const auto& [name, count] : boosters) {
        text.append(text.empty() ? "" : ",").append(name).append(":").append(count);
    }
    return text;
}

}  // namespace

void ReportState(const LiveEvent& event, EventState state) {
    event.Meta().Send("lo_state", {state, IsSkipped(event) ? "skipped" : ""});
}

void ReportFinish(const LiveEvent& event) {
    const bool isWon = event.FinishReason() == FinishReason::Complete;
    event.Meta().Send("lo_finish",
        {IsSkipped(event) ? "skipped"
            : isWon       ? "win"
                          : "time",
            event.Progress().StageInReports(isWon ? LevelMoment::Won : LevelMoment::Lost)},
        event.Progress().AdditionsAtEnd());
}

void ReportMissingColors(const LiveEvent& event, const std::string& what) {
    const std::string id = std::to_string(event.Id());
    if (event.Info().IsReportedAsSeen) {
        return event.Meta().Failures().Report("package_Resources",
            "invalid_value",
            "CommonEventThemesProviderSimpleScriptableStrings",
            "event_id:" + id + ". error: " + what);
    }
    const auto* package = FindPackage(event.Offer().Packages, EventPackageType::Resources);
    event.Meta().Failures().Report("packages",
        "no_data",
        "ev_" + id + "_resources_" + std::to_string(package ? package->PackageId : 0),
        what);
}

void ReportLevel(const LiveEvent& event,
    LevelMoment moment,
    const EventPlayRequest& level,
    std::uint32_t stage,
    std::uint32_t seconds,
    const platform::EventParams& more) {
    if (moment == LevelMoment::Moved) return;
    if (moment == LevelMoment::Started) {
        return event.Meta().Send(
            "lo_level_start", {level.LevelNum, level.LevelId, stage, level.Difficulty}, more);
    }
    event.Meta().Send(moment == LevelMoment::Won ? "lo_level_finish" : "lo_level_lose",
        {seconds, level.LevelNum, level.LevelId, BoosterList(level.Boosters), stage, level.Difficulty},
        more);
}

void ReportCard(const LiveEvent& event, std::string_view type, int place, std::string_view action) {
    const auto [state, progress, stage] = event.Progress().ReportOnCard();
    const platform::EventParams facts = {{"position", std::to_string(place)},
        {"progress", progress},
        {"segment_id", event.Meta().Segment},
        {"stage", stage},
        {"state", state},
        {"type", type}};
    platform::EventParams told;
    std::string_view words = event.Info().CardReport;
    while (!words.empty()) {
        const std::string_view word = engine::TakeUntil(' ', words);
        told.push_back(*std::ranges::find(facts, word, [](const auto& fact) { return fact.first; }));
    }
    if (action.empty()) return event.Meta().Send("lo_widget", {}, told);
    event.Meta().Send("lo_widget_action", {action}, told);
}

}  // namespace events
