#include "tournaments/state/LatestReply.h"

#include "tournaments/reports/TournamentReports.h"

#include <algorithm>

namespace tournaments {

namespace {

/// Removes tournaments with impossible values from an answer of the server, also from a stored one.
void Mend(TournamentsResponseData& reply) {
    for (auto* tournament : {&reply.Running, &reply.Result}) {
        if (*tournament && !(*tournament)->IsValid()) tournament->reset();
    }
}

/// Values that the server leaves out stay as they were.
void Complete(TournamentsResponseTournamentData& told,
    const TournamentsResponseTournamentData& known,
    const LatestReply::Levels& counted) {
    if (!told.Info) told.Info = known.Info;
    if (!told.Scores.empty()) return;
    told.Scores = known.Scores;
    const auto player = std::ranges::find_if(told.Scores, [](const auto& row) { return row.IsPlayer; });
    if (player == told.Scores.end()) return;
    for (const auto& [time, score] : counted) {
        if (told.Info && !told.Info->IsOnAt(time)) continue;
        player->Sum += score;
        player->SumSince = std::max(player->SumSince, time);
        if (score <= player->BestLevel) continue;
        player->BestLevel = score;
        player->BestSince = time;
    }
}

}  // namespace

LatestReply::LatestReply(core::LocalStorage& storage)
    : _reply(storage,
          ModuleFolder,
          "tournaments_response",
          {.Mend = &Mend, .Report = [this](const core::SavedRecordFault& fault) {
               if (fault.What == core::SavedRecordFault::Kind::OlderCopy) _isOlderCopy = true;
           }}) {}

std::optional<TournamentsResponseData> LatestReply::Merged(
    const TournamentsResponseData& reply, const Levels& counted) const {
    if (!reply.IsValid()) return std::nullopt;

    TournamentsResponseData known = *_reply;
    if (reply.IsForceKill()) {
        known.Result = reply.Result;
        known.Running.reset();
    } else if (reply.Result && known.Running && known.Running->Uuid == reply.Result->Uuid) {
        known.Result = reply.Result;
        known.Result->Info = known.Running->Info;
        known.Result->GamesLeft = known.Running->GamesLeft;
        Complete(*known.Result, *known.Running, counted);
        known.Running.reset();
    } else if (reply.Result && !reply.Running) {
        // The result is of a tournament that this device never had, or the player has already seen it. Such a
        // reply isn't used.
        return std::nullopt;
    }
    if (reply.Running) {
        auto told = reply.Running;
        if (known.Running && known.Running->Uuid != told->Uuid) return std::nullopt;
        if (known.Running) Complete(*told, *known.Running, counted);
        known.Running = std::move(told);
    }
    return known;
}

bool LatestReply::Accept(const TournamentsResponseData& reply, const Levels& counted) {
    auto merged = Merged(reply, counted);
    if (!merged) return false;
    const auto& [running, unseen] = *_reply;
    const bool isEnd = reply.Result && running && reply.Result->Uuid == running->Uuid;
    if (unseen && (isEnd || reply.IsForceKill())) ResultReplaced.Raise(*unseen);
    *_reply = std::move(*merged);
    _reply.SaveLater();
    _isOlderCopy = false;
    return true;
}

void LatestReply::ForgetResult() {
    if (!_reply->Result) return;
    _reply->Result.reset();
    _reply.SaveLater();
}

}  // namespace tournaments
