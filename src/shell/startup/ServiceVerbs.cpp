#include "core/container/ProjectContext.h"
#include "engine/data/ValueText.h"
#include "engine/debug/Script.h"
#include "platform/native/QuellMetrics.h"
#include "services/ads/OnProgressInterManager.h"
#include "services/ads/OnProgressInterShowSettingsProvider.h"
#include "services/rateus/RateUsController.h"
#include "shell/startup/Verbs.h"

namespace shell {

namespace {

using Call = engine::ScriptBook::Call;

services::RateUsController& RateUs() {
    return *core::ProjectContext::GetInstance<services::RateUsController>();
}

engine::Result<void> AskForRating(const Call& call) {
    const auto placement = engine::FromName<services::RateUsAnalytics::Placement>(call.Words[0]);
    if (!placement) return engine::Fail("no question is placed there");
    if (!RateUs().ShowRateDialogForced(*placement)) return engine::Fail("there is nothing to ask");
    return {};
}

engine::Result<void> ChooseLanguage(const Call& call) {
    if (call.Words.empty()) {
        RateUs().ResetPreferredLanguage();
    } else {
        RateUs().SetPreferredLanguage(call.Words[0]);
    }
    return {};
}

engine::Result<void> ShowAdInLevel(const Call& call) {
    if (!call.Words.empty()) {
        if (call.Words[0] != "remote") return engine::Fail("only 'remote' may follow");
        core::ProjectContext::GetInstance<services::OnProgressInterShowSettingsProvider>()->UpdateSettings();
    }
    core::ProjectContext::GetInstance<services::OnProgressInterManager>()->TryShowInterOnProgress({});
    return {};
}

engine::Result<void> CountMetric(const Call& call) {
    std::int64_t by = 1;
    if (call.Words.size() > 1 && !engine::ParseWhole(call.Words[1], by)) {
        return engine::Fail("that is no number");
    }
    platform::QuellMetrics::RegisterMetrics({{call.Words[0], 0, platform::MetricType::Lifetime}});
    platform::QuellMetrics::IncrementMetric(call.Words[0], by);
    return {};
}

engine::Result<void> UpdateGame(const Call&) {
    if (!platform::InAppUpdate::IsUpdateReadyToInstall()) return engine::Fail("this is the newest version");
    if (!platform::InAppUpdate::TryToInstallUpdate()) return engine::Fail("the device refuses it");
    return {};
}

}  // namespace

void AddServiceVerbs() {
    engine::Scripts().Add("ad_in_level",
        "[remote]",
        "an interstitial, if enough was played since the last ad; with remote, the remote settings say what "
        "is enough",
        ShowAdInLevel);
    engine::Scripts().Add("ask_rating", "PLACEMENT", "asks for a rating now", AskForRating);
    engine::Scripts().Add("metric", "KEY [NUMBER]", "counts something for the makers", CountMetric);
    engine::Scripts().Add("rating_language",
        "[CODE]",
        "the next question's language; without a code the player's own again",
        ChooseLanguage);
    engine::Scripts().Add(
        "update_game", "", "installs the newer version that the device has, if any", UpdateGame);
}

}  // namespace shell
