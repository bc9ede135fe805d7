#include "awards/server/AwardsSync.h"

#include "awards/server/AwardsServer.h"
#include "awards/state/AwardsManager.h"
#include "core/container/ProjectContext.h"
#include "core/storage/Deed.h"
#include "platform/native/IQuellAppController.h"

#include <utility>

namespace awards {

AwardsSync::AwardsSync(core::LocalStorage& storage,
    AwardsManager& manager,
    AwardsServer& server,
    core::SavedRecord<ServerMarks>& marks)
    : _storage(storage), _manager(manager), _server(server), _marks(marks), _legacy(storage, manager) {
    if (_manager.IsNew()) _marks->UserAwardsTimestamp = 0;  // the profile has what was lost here
    _manager.Changed.Add(*this, &AwardsSync::Post);
    engine::Run(*this, [this] { return Work(); });
}

engine::Routine AwardsSync::Work() {
    auto names = _legacy.Unresolved();
    if (names.empty()) {
        if (!_manager.Data().IsDataMigratedToAwardsApi) _legacy.Move();
    } else {
        enum { Waiting, Failed, Done } state = Waiting;
        _server.Migrate(std::move(names), engine::Guard(*this, [this, &state](const auto* numbers) {
            if (numbers) _legacy.Move(*numbers);
            state = numbers ? Done : Failed;
        }));
        co_await engine::Until([&state] { return state != Waiting; });
        if (state == Failed) co_return;  // the next run tries again
    }
    const auto& app = *core::ProjectContext::GetInstance<platform::IQuellAppController>();
    while (app.Vuid().empty()) co_await engine::RealSeconds(1);
    Ask();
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
