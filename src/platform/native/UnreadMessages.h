#pragma once

#include "engine/base/Date.h"

#include <optional>

namespace platform {

/// Decides when to ask the support desk for unread answers: for some days after the player has opened the
/// desk, not too often, and not while unread answers are known. The desk is also asked for players who never
/// opened it, because they may have written on another device.
class UnreadMessages {
public:
    int RequestIntervalSeconds = 60;
    int DaysAfterTicket = 10;  // 0: the desk is never asked

    /// Whether the game should ask the support desk now. Pass the desk's answer to `OnAnswer`.
    bool ShouldAsk();
    void OnAnswer(std::optional<int> count);
    void OnDeskOpened();
    void OnDeskClosed();
    int Count() const { return _count; }
    /// Begins anew for another player. An answer that is still on its way won't count.
    void Forget();

private:
    std::optional<engine::Date> LastOpened();

    std::optional<engine::Date> _lastOpened;
    bool _isLastOpenedRead = false;
    // Seconds of the steady clock, because the player may change the date.
    std::optional<double> _lastRequest;
    bool _isAsking = false;
    bool _isOutdated = false;  // the desk was asked before the player's data were deleted
    bool _areKnown = false;    // whether the desk has told of unread answers
    int _count = 0;
};

}  // namespace platform
