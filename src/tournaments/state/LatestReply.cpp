#include "tournaments/state/LatestReply.h"

#include "tournaments/reports/TournamentReports.h"

namespace tournaments {

namespace {

/// A stored answer is checked like a fresh one.
void Mend(TournamentsResponseData& reply) {
    const auto isBroken = [](const auto& tournament) { return !tournament.IsValid(); };
    std::erase_if(reply.TournamentOptionalField, isBroken);
    std::erase_if(reply.TournamentResultOptionalField, isBroken);
}

}  // namespace

LatestReply::LatestReply(core::LocalStorage& storage)
    : _reply(storage, ModuleFolder, "tournaments_response", {.Mend = &Mend}) {}

std::optional<TournamentsResponseData> LatestReply::Merged(const TournamentsResponseData& reply) const {
    const auto* result = reply.TournamentResult();
    const auto* next = reply.Tournament();
    if (result && !reply.IsForceKill() && !result->IsValid()) return std::nullopt;
    if (next && !next->IsValid()) return std::nullopt;

    TournamentsResponseData known = *_reply;
    auto& running = known.TournamentOptionalField;
    if (reply.IsForceKill()) {
        known.TournamentResultOptionalField = {*result};
        running.clear();
    } else if (result && known.Tournament() && known.Tournament()->Uuid == result->Uuid) {
        auto ended = *result;
        ended.InfoOptionalField = running.front().InfoOptionalField;
        ended.GamesLeft = running.front().GamesLeft;
        known.TournamentResultOptionalField = {std::move(ended)};
        running.clear();
    } else if (result && !next) {
        return std::nullopt;  // of a tournament that this device never had, or whose end has been seen
    }
    if (next) {
        if (!running.empty() && running.front().Uuid != next->Uuid) return std::nullopt;
        auto told = *next;
        if (!told.Info() && !running.empty()) told.InfoOptionalField = running.front().InfoOptionalField;
        running = {std::move(told)};
    }
    return known;
}

void LatestReply::Accept(const TournamentsResponseData& reply) {
    auto merged = Merged(reply);
    if (!merged) return;
    const auto* unseen = _reply->TournamentResult();
    if (unseen && merged->TournamentResult()->Uuid != unseen->Uuid) ResultReplaced.Raise(*unseen);
    *_reply = std::move(*merged);
    _reply.SaveLater();
}

void LatestReply::ForgetResult() {
    if (!_reply->TournamentResult()) return;
    _reply->TournamentResultOptionalField.clear();
    _reply.SaveLater();
}

}  // namespace tournaments
