#include "awards/server/AwardsSync.h"

#include "awards/server/AwardsServer.h"
#include "awards/state/AwardsManager.h"
#include "core/container/ProjectContext.h"
#include "core/storage/Deed.h"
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
    core::SavedRecord<ServerMarks>& marks)
    : _storage(storage), _manager(manager), _server(server), _marks(marks), _legacy(storage, manager) {
    if (_manager.IsNew() && std::exchange(_marks->UserAwardsTimestamp, 0) != 0) {
        _marks.SaveLater();  // the profile has what was lost here, even if it answers only in a later run
    }
    _manager.Changed.Add(*this, &AwardsSync::Post);
    _storage.UserDataRemoved.Add(*this, [this] {
        _server.ForgetPlayer();
        _isPosting = false;
    });
    auto names = _legacy.Unresolved();
    if (names.empty()) {
        if (!_manager.Data().IsDataMigratedToAwardsApi) _legacy.Move();
        Begin();
        return;
    }
    _server.Migrate(std::move(names), engine::Guard(*this, [this](const auto* numbers) {
        if (!numbers) return;  // the next run tries again
        _legacy.Move(*numbers);
        Begin();
    }));
}

void AwardsSync::Begin() {
    engine::Run(*this, [this]() -> engine::Routine {
        while (!IsPlayerKnown()) co_await engine::RealSeconds(1);
        Ask();
    });
}

void AwardsSync::Ask() {
    _server.AskUserAwards(_marks->UserAwardsTimestamp,
        engine::Guard(*this, [this](const platform::AskResult<UserAwardsResponseModel>& result) {
            if (!result) return;
            if (result->New) {
                const core::Deed deed(_storage);  // or a kill in between would lose them for ever
                _manager.Merge(result->New->awards);
                _marks->UserAwardsTimestamp = result->New->timestamp;
                _marks.SaveLater();
            }
            Post();
        }));
}

void AwardsSync::Post() {
    if (!IsPlayerKnown()) return;  // Begin waits for that, and what was won meanwhile follows
    _hasMore = _isPosting;
    const auto awards = _manager.Pending();
    if (_isPosting || awards.awards.empty()) return;
    _isPosting = true;
    _server.Post(awards, engine::Guard(*this, [this](const auto* confirmed) {
        _isPosting = false;
        if (confirmed) _manager.Confirm(*confirmed);
        if (std::exchange(_hasMore, false)) Post();
    }));
}

}  // namespace awards
