#pragma once

#include "engine/base/Date.h"

#include <optional>

namespace platform {

/// Decides when it is worth asking the support desk for unread answers: for some days after the player was
/// there, not too often, and not while there are some already. A player who was never there may have
/// written on another device, so they are asked for, too.
class UnreadMessages {
public:
    int RequestIntervalSeconds = 60;
    int DaysAfterTicket = 10;

    /// Whether to ask now. The answer goes to `OnAnswer`.
    bool ShouldAsk();
    void OnAnswer(std::optional<int> count);
    void OnDeskOpened();
    void OnDeskClosed() { _lastRequest.reset(); }  // the player may have read them: ask at once
    int Count() const { return _count; }
    void Forget();  // that the player was ever there

private:
    std::optional<engine::Date> LastOpened();

    std::optional<engine::Date> _lastOpened;
    bool _isLastOpenedRead = false;
    std::optional<double> _lastRequest;  // seconds; the player may change the date
    bool _isAsking = false;
    bool _areKnown = false;  // unread ones
    int _count = 0;
};

}  // namespace platform
