#include "awards/server/AwardsSync.h"

#include "awards/state/AwardsManager.h"
#include "core/container/ProjectContext.h"
#include "core/runtime/DateNumbers.h"
#include "engine/run/Routine.h"
#include "platform/native/IQuellAppController.h"

#include <utility>

namespace awards {

namespace {

bool IsPlayerKnown() {
    return !core::ProjectContext::GetInstance<platform::IQuellAppController>()->Vuid().empty();
}

}  // namespace

AwardsSync::AwardsSync(core::LocalStorage& storage,
    AwardsManager& manager,
    AwardsServer& server,
    std::shared_ptr<core::IDataProvider> values)
    : _manager(manager), _server(server), _legacy(storage, manager, std::move(values)) {
    _manager.Changed.Add(*this, &AwardsSync::PostNews);
    storage.UserDataRemoved.Add(*this, [this] {
        _server.ForgetPlayer();
        engine::StopAll(*this);
    });
    engine::Run(*this, [this] { return Begin(); });
}

engine::Routine AwardsSync::Begin() {
    _takingOver = engine::Run(*this, [this] { return TakeOver(); });
    if (_takingOver.Running()) co_await _takingOver;
    if (!_isTakenOver) co_return;
    while (!IsPlayerKnown()) co_await engine::RealSeconds(1);
    const auto remote = co_await _server.AskUserAwards(_manager.MergedUntil());
    if (!remote) co_return;
    if (remote->New) _manager.Merge(*remote->New);
    PostNews();
}

engine::Routine AwardsSync::TakeOver() {
    while (std::exchange(_hasOlder, false)) {
        if (const auto names = _legacy.Unresolved(); !names.empty()) {
            const auto numbers = co_await _server.Migrate(names);
            if (!numbers || !numbers->New)
                co_return;  // the next start of the game asks for the numbers again
            _legacy.Move(names, numbers->New->awards);
        } else if (!_legacy.IsMoved()) {
            _legacy.Move();
        }
    }
    if (!std::exchange(_isTakenOver, true)) OnDataActualized.Raise();
}

void AwardsSync::MigrateSyncEventAwardsData(const std::vector<AwardEvent>& awards) {
    if (!_legacy.Add(awards)) return;
    _hasOlder = true;
    if (!_takingOver.Running()) _takingOver = engine::Run(*this, [this] { return TakeOver(); });
}

void AwardsSync::MigrateSyncEventAwardsData(const std::map<std::string, engine::Date>& awards) {
    std::vector<AwardEvent> events;
    for (const auto& [name, time] : awards) {
        AwardEvent& event = events.emplace_back();
        event.Id = name;
        event.Type = std::int32_t(AwardType::Event);
        event.State = std::int32_t(AwardState::Accepted);
        event.ReceivedTimestamp = core::ToSecondsPrecision(time);
    }
    MigrateSyncEventAwardsData(events);
}

void AwardsSync::PostNews() {
    _hasMore = true;
    // No awards are sent to the profile before the game knows the player's id. Then `Begin` calls this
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
