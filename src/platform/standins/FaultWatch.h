#pragma once

#include "engine/base/EnumNames.h"
#include "engine/data/Files.h"

#include <cstdint>
#include <ctime>
#include <optional>
#include <string>
#include <vector>

namespace platform {

enum class Fault { Crash, Hang };
engine::InCamelCase Names(Fault);

/// Notices when the game crashes or doesn't answer for five seconds, as a device does. The plugins report it
/// from the next start on. A game that is killed during an endless frame counts as crashed, too.
class FaultWatch {
public:
    FaultWatch();
    ~FaultWatch();
    FaultWatch(const FaultWatch&) = delete;
    FaultWatch& operator=(const FaultWatch&) = delete;

    /// The crashes and hangs before this start of the game that the plugins haven't asked for yet.
    std::vector<std::string> TakeNews();
    /// Seconds since the last fault of this kind, at least 1. None if there was none, or if the device's
    /// clock has been set back since then.
    std::optional<std::int64_t> Since(Fault fault) const;
    /// True for an hour after the game has crashed several times in a row. The game then doesn't use
    /// downloaded content, which may be the reason. After this hour it tries that content once more.
    bool IsCareful() const { return _isCareful; }

private:
    void CountCrashes();
    engine::Path NewOf(Fault fault) const;   // the file of a crash or hang that the plugins haven't read yet
    engine::Path LastOf(Fault fault) const;  // the file of the last crash or hang that the plugins have read
    void WatchFrames();
    void ExpectAnswer();  // the last frame has ended, and the next one begins

    engine::Path _folder;
    std::string _crashFile;
    bool _isCareful = false;
    double _frameBegan = 0;
    timer_t _work{};  // a timer that runs only while the main thread works
};

}  // namespace platform
