#include "awards/server/AwardsSync.h"

#include "awards/state/AwardsManager.h"
#include "core/container/ProjectContext.h"
#include "engine/run/Routine.h"
#include "platform/native/IQuellAppController.h"

#include <utility>

namespace awards {

namespace {

bool IsPlayerKnown() {
    return !core::ProjectContext::GetInstance<platform::IQuellAppController>()->Vuid().empty();
}

}  // namespace

AwardsSync::AwardsSync(core::LocalStorage& storage, AwardsManager& manager, AwardsServer& server)
    : _manager(manager), _server(server), _legacy(storage, manager) {
    _manager.Changed.Add(*this, &AwardsSync::PostNews);
    storage.UserDataRemoved.Add(*this, [this] {
        _server.ForgetPlayer();
        engine::StopAll(*this);
    });
    engine::Run(*this, [this] { return TakeOver(); });
}

engine::Routine AwardsSync::TakeOver() {
    if (const auto names = _legacy.Unresolved(); !names.empty()) {
        const auto numbers = co_await _server.Migrate(names);
        if (!numbers || !numbers->New) co_return;  // the next start of the game asks for the numbers again
        _legacy.Move(numbers->New->awards);
    } else if (!_manager.Data().IsDataMigratedToAwardsApi) {
        _legacy.Move();
    }
    while (!IsPlayerKnown()) co_await engine::RealSeconds(1);
    const auto remote = co_await _server.AskUserAwards(_manager.MergedUntil());
    if (!remote) co_return;
    if (remote->New) _manager.Merge(*remote->New);
    PostNews();
}

void AwardsSync::PostNews() {
    _hasMore = true;
    // No awards are sent to the profile before the game knows the player's id. Then `TakeOver` calls this
    // function again.
    if (IsPlayerKnown() && !_posting.Running()) _posting = engine::Run(*this, [this] { return Post(); });
}

engine::Routine AwardsSync::Post() {
    while (std::exchange(_hasMore, false)) {
        const auto awards = _manager.Pending();
        if (awards.awards.empty()) co_return;
        const auto confirmed = co_await _server.Post(awards);
        if (confirmed && confirmed->New) _manager.Confirm(confirmed->New->awards);
    }
}

}  // namespace awards
