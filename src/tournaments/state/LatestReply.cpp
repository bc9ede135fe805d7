#include "tournaments/state/LatestReply.h"

#include "tournaments/reports/TournamentReports.h"

namespace tournaments {

namespace {

/// A stored answer is checked like a fresh one.
void Mend(TournamentsResponseData& reply) {
    for (auto* tournament : {&reply.Running, &reply.Result}) {
        if (*tournament && !(*tournament)->IsValid()) tournament->reset();
    }
}

/// What the server leaves out stays as it was.
void Complete(TournamentsResponseTournamentData& told, const TournamentsResponseTournamentData& known) {
    if (!told.Info) told.Info = known.Info;
    if (told.Scores.empty()) told.Scores = known.Scores;
}

}  // namespace

LatestReply::LatestReply(core::LocalStorage& storage)
    : _reply(storage, ModuleFolder, "tournaments_response", {.Mend = &Mend}) {}

std::optional<TournamentsResponseData> LatestReply::Merged(const TournamentsResponseData& reply) const {
    if (reply.Result && !reply.IsForceKill() && !reply.Result->IsValid()) return std::nullopt;
    if (reply.Running && !reply.Running->IsValid()) return std::nullopt;

    TournamentsResponseData known = *_reply;
    if (reply.IsForceKill()) {
        known.Result = reply.Result;
        known.Running.reset();
    } else if (reply.Result && known.Running && known.Running->Uuid == reply.Result->Uuid) {
        known.Result = reply.Result;
        known.Result->Info = known.Running->Info;
        known.Result->GamesLeft = known.Running->GamesLeft;
        Complete(*known.Result, *known.Running);
        known.Running.reset();
    } else if (reply.Result && !reply.Running) {
        return std::nullopt;  // of a tournament that this device never had, or whose end has been seen
    }
    if (reply.Running) {
        auto told = reply.Running;
        if (known.Running && known.Running->Uuid != told->Uuid) return std::nullopt;
        if (known.Running) Complete(*told, *known.Running);
        known.Running = std::move(told);
    }
    return known;
}

void LatestReply::Accept(const TournamentsResponseData& reply) {
    auto merged = Merged(reply);
    if (!merged) return;
    const auto& unseen = _reply->Result;
    if (unseen && merged->Result->Uuid != unseen->Uuid) ResultReplaced.Raise(*unseen);
    *_reply = std::move(*merged);
    _reply.SaveLater();
}

void LatestReply::ForgetResult() {
    if (!_reply->Result) return;
    _reply->Result.reset();
    _reply.SaveLater();
}

}  // namespace tournaments
