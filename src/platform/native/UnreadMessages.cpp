#include "platform/native/UnreadMessages.h"

#include "engine/base/Clock.h"
#include "platform/native/WrapperSaveHelper.h"

#include <utility>

namespace platform {

namespace {
constexpr auto SavedKey = "LastZendeskOpened";
const WrapperSaveHelper DeskStore(1);
}  // namespace

std::optional<engine::Date> UnreadMessages::LastOpened() {
    if (!_isLastOpenedRead) {
        _isLastOpenedRead = true;
        _lastOpened = DeskStore.TryToReadDate(SavedKey);
    }
    return _lastOpened;
}

bool UnreadMessages::ShouldAsk() {
    if (_isAsking || _areKnown) return false;
    const double now = engine::Clock().Real();
    if (_lastRequest && now - *_lastRequest <= RequestIntervalSeconds) return false;
    const engine::Date today = engine::Clock().UtcNow();
    if (LastOpened().value_or(today) + engine::Duration::Days(DaysAfterTicket) <= today) return false;
    _isAsking = true;
    _lastRequest = now;
    return true;
}

void UnreadMessages::OnAnswer(std::optional<int> count) {
    _isAsking = false;
    if (std::exchange(_isOutdated, false) || !count) return;
    _count = *count;
    _areKnown = _count > 0;
}

void UnreadMessages::Forget() {
    if (LastOpened()) DeskStore.Delete(SavedKey);
    _lastOpened.reset();
    _isOutdated = _isAsking;
    _areKnown = false;
    _count = 0;
}

void UnreadMessages::OnDeskOpened() {
    _areKnown = false;
    _isLastOpenedRead = true;
    _lastOpened = engine::Clock().UtcNow();
    DeskStore.Save(SavedKey, *_lastOpened);
}

void UnreadMessages::OnDeskClosed() {
    // The player may have read the desk's answers, also those that were counted while the desk was open. So
    // the game asks again at once, even if an earlier count is still to come.
    _isAsking = _areKnown = false;
    _lastRequest.reset();
}

}  // namespace platform
