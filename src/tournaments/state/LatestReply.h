#pragma once

#include "core/storage/SavedRecord.h"
#include "engine/base/Event.h"
#include "tournaments/records/Messages.h"

namespace tournaments {

/// The present state as the server has reported it, in the file "tournaments_response". It has the running
/// tournament, and the result of the last one until the player has seen it.
class LatestReply {
public:
    explicit LatestReply(core::LocalStorage& storage);

    const TournamentsResponseData& operator*() const { return *_reply; }
    const TournamentsResponseData* operator->() const { return &*_reply; }
    bool IsOnDisk() const { return _reply.IsOnDisk(); }
    /// Whether the newest copy on the disk is damaged. The server may be at a later tournament than this one.
    bool IsOlderCopy() const { return _isOlderCopy; }

    /// Takes a new answer. Returns false if it contradicts the known state: a new tournament can only begin
    /// after the end of the last one. If an answer has no standings, the known ones stay, and the points of
    /// the levels that it has just counted are added.
    using Levels = std::vector<TournamentsRequestGameData>;
    bool Accept(const TournamentsResponseData& reply, const Levels& counted = {});
    /// Raised when a result that the player hasn't seen is replaced: by a newer one, or because the server has
    /// lost the tournament.
    engine::Event<const TournamentsResponseTournamentData&> ResultReplaced;

    void ForgetResult();
    void Remove() { _reply.Remove(); }

private:
    std::optional<TournamentsResponseData> Merged(
        const TournamentsResponseData& reply, const Levels& counted) const;

    bool _isOlderCopy = false;
    core::SavedRecord<TournamentsResponseData> _reply;
};

}  // namespace tournaments
