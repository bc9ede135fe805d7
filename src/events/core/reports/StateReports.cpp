#include "events/core/reports/StateReports.h"

#include "events/core/life/LiveEvent.h"

namespace events {

namespace {

/// What has come; of some kinds, what is missing.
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

/// Only kinds that are reported as seen have a word for that.
bool IsSkipped(const LiveEvent& event) {
    return event.Info().IsReportedAsSeen && event.BeganTooLate();
}

}  // namespace

void ReportState(const LiveEvent& event, EventState state) {
    event.Meta().Send("lo_state", {state, IsSkipped(event) ? "skipped" : ""});
}

std::string ReportWait(const LiveEvent& event, const std::string& told) {
    std::string message = WaitMessage(event);
    const bool isNews = !event.Info().IsReportedAsSeen || (!message.empty() && message != told);
    if (isNews) event.Meta().Send("lo_state", {EventState::wait, message});
    return message;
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

}  // namespace events
