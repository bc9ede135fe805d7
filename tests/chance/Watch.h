#pragma once

#include "engine/base/Clock.h"
#include "tests/chance/Diary.h"
#include "tests/chance/Ledger.h"
#include "tests/chance/Makers.h"
#include "tests/chance/Truths.h"

#include <optional>

namespace chance {

/// Compares the player's things after each frame with those before. After a new start the player must have
/// the things of the earlier run, no less and no more. Later only things that can be spent may become fewer.
class Watch {
public:
    Watch(Ledger& ledger, Diary& diary, const Makers& makers);

    /// From now on frames don't wait for the disk. A change may take this many seconds until it is safe
    /// there.
    void GiveDisk(double seconds) { _patience = seconds; }
    /// Checks that all events are there in which the player has won something. The servers must have answered
    /// in this session.
    void ExpectEvents() const;

private:
    void Begin();
    void End();
    void CompareWithEarlierRun(const Possessions& now);
    void CompareWithEarlierFrame(const Possessions& now);
    /// `wins`: the levels won since the start. They may count already.
    void Compare(const std::string& name, long count, long wins = 0);
    /// Checks that events go on with all that was won in them, until they are over.
    void FollowEvents(const PlayedEvents& seen, long wins);
    /// Whether these things may change without a fault, because the device's clock was set: nobody knows then
    /// whether a level was won before or after the end of a tournament.
    bool MayBeDatedAnew(const std::string& name) const;
    bool IsAnew() const;
    /// Checks the changes of a killed run's last frame: all of them must be saved, or none.
    void ExpectWholeDeed(const Possessions& now);
    /// Checks that there are no more things of this kind than wins. Each thing needs a win, and some wins
    /// bring none.
    void ExpectNoMore(const Possessions& now, const std::string& names, const std::string& wins);

    Ledger& _ledger;
    Diary& _diary;
    const Makers& _makers;
    Truths _truths;
    Possessions _safe, _latest;  // the player's things in the earlier run
    Possessions _now;
    PlayedEvents _events;      // those that the player should have, though the game may not show them now
    PlayedEvents _seenEvents;  // those that the game has shown in the last frame
    double _changed = 0, _patience = 0;
    std::optional<std::int64_t> _removed;  // the frame in which all data were removed
    bool _isClockWrong = false;
};

}  // namespace chance
