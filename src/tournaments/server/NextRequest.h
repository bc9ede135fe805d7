#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace tournaments {

/// When the server is asked again by itself. It says so with every reply, also with one that refuses. Without
/// its word there are three ways: who can't be reached is tried after some minutes, then after more, then
/// after hours, and then no more; who refuses without a reason is left alone for hours; and after a reply
/// that never came, the game asks after its usual time.
class NextRequest {
public:
    /// Seconds from now. 0 or less: not by itself.
    double Delay() const { return _delay; }

    /// A reply has come, or none at all. `told` is the moment that the server names.
    void Told(std::optional<std::int64_t> told, std::int64_t serverNow, double usualDelay);

    void Succeeded();
    /// `code` is the reply's status; 0: nobody could be reached, none: nobody answered in time. False:
    /// nothing is asked until the player gives a reason.
    bool Failed(std::optional<int> code,
        std::optional<std::int64_t> told,
        std::int64_t serverNow,
        std::string_view body);
    /// The player gave a reason to ask: it begins anew.
    void Begin() { _tries = 0; }

    /// For the server: how the last request failed. Empty when it didn't.
    std::string LastError() const;

private:
    bool TryLater();

    double _delay = 0;
    int _tries = 0;
    int _errorCode = 0;
    std::string _errorMessage;
};

}  // namespace tournaments
