#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace tournaments {

/// Decides when to ask the server again without a reason from the player. The server's replies usually say
/// when, even if they refuse. Otherwise there are three cases. If the server can't be reached, the game asks
/// again after some minutes, then after more, then after hours, and then no more. If the server refuses
/// without a reason, the game waits for hours. If there is no reply in time, the game asks after its usual
/// pause.
class NextRequest {
public:
    /// Seconds until the next request. 0 or less: there is no further request.
    double Delay() const { return _delay; }

    /// Plans the next request. Call this after each reply, and after a request without one. `told` is the
    /// time for the next request that the server has named.
    void Told(std::optional<std::int64_t> told, std::int64_t serverNow, double usualDelay);

    void Succeeded();
    /// `code` is the status of the reply; 0: the server couldn't be reached; none: there was no reply in
    /// time. Returns false if no further request is planned.
    bool Failed(std::optional<int> code,
        std::optional<std::int64_t> told,
        std::int64_t serverNow,
        std::string_view body);
    /// Call this when the player needs an answer: the pauses between requests begin with the shortest again.
    void Begin() { _tries = 0; }

    /// The failure of the last request, as text for the server. Empty if there was none.
    std::string LastError() const;

private:
    bool TryLater();

    double _delay = 0;
    int _tries = 0;
    int _errorCode = 0;
    std::string _errorMessage;
};

}  // namespace tournaments
