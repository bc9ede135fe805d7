#include "shell/startup/RatingVerbs.h"

#include "core/container/ProjectContext.h"
#include "engine/debug/Script.h"
#include "services/rateus/RateUsController.h"

namespace shell {

namespace {

using Call = engine::ScriptBook::Call;

services::RateUsController& RateUs() {
    return *core::ProjectContext::GetInstance<services::RateUsController>();
}

engine::Result<void> Ask(const Call& call) {
    const auto placement = engine::FromName<services::RateUsAnalytics::Placement>(call.Words[0]);
    if (!placement) return engine::Fail("no question is placed there");
    if (!RateUs().ShowRateDialogForced(*placement)) return engine::Fail("there is nothing to ask");
    return {};
}

engine::Result<void> ChooseLanguage(const Call& call) {
    call.Words.empty() ? RateUs().ResetPreferredLanguage() : RateUs().SetPreferredLanguage(call.Words[0]);
    return {};
}

}  // namespace

void AddRatingVerbs() {
    engine::Scripts().Add("ask_rating", "core|dc|liveops", Ask);
    engine::Scripts().Add("rating_language", "[CODE]", ChooseLanguage);
}

}  // namespace shell
