#include "gameplay/records/UserDataRemoval.h"

#include "core/container/IContext.h"
#include "platform/native/IQuellAppController.h"

#include <utility>

namespace gameplay {

void WhenUserDataIsRemoved(const engine::Tracked& owner, std::function<void()> erase) {
    core::AllContexts().AddCallback<platform::IQuellAppController>(
        owner, [&owner, erase = std::move(erase)](platform::IQuellAppController& app) {
            app.RemoveUserData.Add(owner, [erase](const std::function<void()>& done) {
                erase();
                done();
            });
        });
}

}  // namespace gameplay
