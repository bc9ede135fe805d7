#include "tests/chance/Possessions.h"

#include "awards/AwardsFacade.h"
#include "awards/state/AwardsManager.h"
#include "core/container/ProjectContext.h"
#include "dailychallenge/DailyChallengeFacade.h"
#include "dailychallenge/state/DailyProgress.h"
#include "events/core/api/EventsController.h"
#include "gameplay/levels/CoreGameGameProgress.h"
#include "gameplay/levels/CoreLevelsWrapper.h"
#include "gameplay/records/GameProfileManager.h"
#include "gameplay/records/GameSaveRegistry.h"
#include "gameplay/records/UserProfileManager.h"
#include "services/avatars/PlayerAvatars.h"
#include "tests/chance/Makers.h"
#include "tournaments/TournamentsFacade.h"

#include <algorithm>
#include <array>

namespace chance {

namespace {

template <class T>
T* Started() {
    auto* service = core::ProjectContext::TryGetInstance<T>();
    return service && service->IsInitialized() ? service : nullptr;
}

std::string NameOf(const events::EventList& kind) {
    return "event " + std::string(kind.Info().Target) + " ";
}

}  // namespace

Possessions WhatThePlayerHas() {
    const auto* profile = Started<gameplay::GameProfileManager>();
    const auto* user = Started<gameplay::UserProfileManager>();
    const auto* avatars = Started<services::PlayerAvatars>();
    auto* daily = Started<dailychallenge::DailyChallengeFacade>();
    const auto* events = Started<events::EventsController>();
    const auto* tournaments = Started<tournaments::TournamentsFacade>();
    auto* awards = core::ProjectContext::TryGetInstance<awards::AwardsManager>();
    const auto* progress = core::ProjectContext::TryGetInstance<gameplay::CoreGameGameProgress>();
    auto* saves = core::ProjectContext::TryGetInstance<gameplay::GameSaveRegistry>();
    if (!profile || !user || !avatars || !daily || !events || !tournaments || !awards || !progress || !saves)
        return {};

    Possessions has;
    for (const auto& mode : Names(gameplay::GameMode())) {
        has["levels " + std::string(mode.Name)] = profile->GetLevelsCompleted(mode.Value);
    }
    has["main levels"] = static_cast<long>(progress->CompletedLevelsIds().size());
    // The makers' newer orders are longer.
    const auto* levels = core::ProjectContext::TryGetInstance<gameplay::CoreLevelsWrapper>();
    if (levels && levels->IsLevelsLoaded()) has["level order"] = levels->SequenceLength();
    const auto& level = saves->GetManager(gameplay::GameMode::Default);
    has["moves"] = level.Moves();
    has["hearts"] = level.HasSavedGame() ? level.LivesRemaining() : 0;
    has["hints"] = profile->HintsCount();
    has["setting sound"] = user->IsSound();
    has["setting music"] = user->IsMusic();
    for (const std::uint32_t avatar : avatars->Owned()) has["avatar " + std::to_string(avatar)] = 1;
    has["setting avatar"] = avatars->Worn();
    constexpr long won = 31;  // the profile gives a won one back as "1 of 1"
    for (const auto& cup : awards->Data().ChallengeModels) {
        const bool isWon = cup.State == awards::AwardState::Accepted;
        has["cup " + std::to_string(cup.Id)] = isWon ? won : cup.CurrentValue;
    }
    for (const auto& medal : awards->Data().EventModels) has["medal " + std::to_string(medal.Id)] = 1;
    const auto& days = daily->Progress();
    const engine::Date first = days.FirstMonth();
    for (int month = 0; month < 24; ++month) {
        const engine::Date date = first.AddMonths(month);
        if (const int stars = days.DoneDays(date)) has["stars " + date.Format("yyyyMM")] = stars;
        if (days.IsCupReceived(date)) has["cup seen " + date.Format("yyyyMM")] = 1;
    }
    const auto standings = tournaments->Standings();
    if (!standings.Id.empty() && !standings.Boards.empty() && standings.Boards[0].Player()) {
        has["points " + standings.Id] = standings.Boards[0].Player()->Points + standings.PointsOnTheirWay;
    }
    return has;
}

PlayedEvents EventsOfThePlayer() {
    PlayedEvents played;
    for (const events::EventList* kind :
        core::ProjectContext::GetInstance<events::EventsController>()->Kinds()) {
        for (const auto& event : kind->Live()) {
            if (!event || !event->CanShowFullUi()) continue;
            const auto position = event->Progress().Position();
            if (position.LevelsWon == 0) continue;
            const auto* levels =
                events::FindPackage(event->Record().PackagesData.Current, events::EventPackageType::Levels);
            const bool isOver = event->State() == events::GeneralState::Finished;
            played[NameOf(*kind) + std::to_string(event->Id())] = {.Won = position.LevelsWon,
                .Levels = position.Levels,
                .Edition = levels ? levels->Crc : 0,
                .End = isOver ? 0 : event->StartDate() + Makers::ShortestEvent};
        }
    }
    return played;
}

bool IsMissing(const std::string& name) {
    for (const events::EventList* kind :
        core::ProjectContext::GetInstance<events::EventsController>()->Kinds()) {
        if (!name.starts_with(NameOf(*kind))) continue;
        return !kind->Find(static_cast<std::uint32_t>(std::stoul(name.substr(NameOf(*kind).size()))));
    }
    return false;
}

bool MayShrink(const std::string& name) {
    constexpr std::array kinds{"hearts", "hints", "moves", "setting"};
    return std::ranges::any_of(kinds, [&](const char* kind) { return name.starts_with(kind); });
}

bool MayGrow(const std::string& name) {
    return name == "level order";
}

bool ComesLater(const std::string& name) {
    return name.starts_with("points") || name == "level order";
}

}  // namespace chance
