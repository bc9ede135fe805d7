#pragma once

#include "engine/base/Clock.h"
#include "tests/chance/Diary.h"
#include "tests/chance/Ledger.h"

namespace chance {

/// Compares the player's things after each frame with those before. After a new start the player must have
/// the things of the earlier run, no less and no more. Later only things that can be spent may become fewer.
class Watch {
public:
    Watch(Ledger& ledger, Diary& diary);

    /// From now on frames don't wait for the disk. A change may take this many seconds until it is safe
    /// there.
    void GiveDisk(double seconds) { _patience = seconds; }

private:
    void Begin();
    void End();
    void CompareWithEarlierRun(const Possessions& now);
    void CompareWithEarlierFrame(const Possessions& now);
    void Compare(const std::string& name, long count);
    /// Whether these things may change without a fault, because the device's clock was set: nobody knows then
    /// whether a level was won before or after the end of a tournament.
    bool MayBeDatedAnew(const std::string& name) const;
    /// Checks the changes of a killed run's last frame: all of them must be saved, or none.
    void ExpectWholeDeed(const Possessions& now);
    /// Checks that there are no more things of this kind than wins. Each thing needs a win, and some wins
    /// bring none.
    void ExpectNoMore(const Possessions& now, const std::string& names, const std::string& wins);

    Ledger& _ledger;
    Diary& _diary;
    Possessions _safe, _latest;  // the player's things in the earlier run
    Possessions _now;
    double _changed = 0, _patience = 0;
    bool _isAnew = false;  // all data have just been removed
    bool _isClockWrong = false;
};

}  // namespace chance
