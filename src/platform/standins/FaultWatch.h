#pragma once

#include "engine/base/EnumNames.h"
#include "engine/data/Files.h"

#include <array>
#include <cstdint>
#include <ctime>
#include <optional>
#include <string>
#include <vector>

namespace platform {

enum class Fault { Crash, Hang };
engine::InCamelCase Names(Fault);

/// Notices when the game dies of a fault or doesn't answer for five seconds, as a device does. The plugins
/// tell of it from the next start on. A game that is killed in a frame without an end has crashed, too.
class FaultWatch {
public:
    FaultWatch();
    ~FaultWatch();
    FaultWatch(const FaultWatch&) = delete;
    FaultWatch& operator=(const FaultWatch&) = delete;

    /// What happened in runs before this one and wasn't asked for yet.
    std::vector<std::string> TakeNews();
    /// Seconds since the last one; none: it never happened.
    std::optional<std::int64_t> Since(Fault fault) const;
    /// The game has died several times in a row. For an hour it does without what was downloaded, which may
    /// be the reason; then it tries that once more.
    bool IsCareful() const { return _isCareful; }

private:
    void CountCrashes();
    engine::Path NewOf(Fault fault) const;   // until the plugins have heard of it
    engine::Path LastOf(Fault fault) const;  // from then on
    void WatchFrames();
    void ExpectAnswer();  // the last frame has ended, and the next one begins

    engine::Path _folder;
    std::string _crashFile;
    bool _isCareful = false;
    double _frameBegan = 0;
    timer_t _work{};  // runs while the main thread works
};

}  // namespace platform
