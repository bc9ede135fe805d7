#pragma once

#include "engine/base/Clock.h"
#include "tests/chance/Diary.h"
#include "tests/chance/Ledger.h"

namespace chance {

/// Looks at the player's things after each frame. What they had in an earlier run must be there again: no
/// less, and no more. Nothing may shrink that isn't spent.
class Watch {
public:
    Watch(Ledger& ledger, Diary& diary);

    /// From now on frames don't wait for the disk. It may take so many seconds.
    void GiveDisk(double seconds) { _patience = seconds; }

private:
    void Begin();
    void End();
    void CompareWithEarlierRun(const Possessions& now);
    void CompareWithEarlierFrame(const Possessions& now);
    void Compare(const std::string& name, long count);
    /// Nobody can know when a level was won by a clock that had been set, unless the server tells the time.
    /// It may have been after the tournament's end.
    bool MayBeDatedAnew(const std::string& name) const;
    /// What changed in the last frame of a killed run is there as a whole, or not at all.
    void ExpectWholeDeed(const Possessions& now);
    /// Each of them needs a win, and some wins bring none.
    void ExpectNoMore(const Possessions& now, const std::string& names, const std::string& wins);

    Ledger& _ledger;
    Diary& _diary;
    Possessions _safe, _latest;  // of the earlier run
    Possessions _now;
    double _changed = 0, _patience = 0;
    bool _isAnew = false;  // all data have just been removed
    bool _isClockWrong = false;
};

}  // namespace chance
