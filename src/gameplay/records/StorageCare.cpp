#include "gameplay/records/StorageCare.h"

#include "core/container/GlobalContext.h"
#include "core/storage/LocalStorage.h"
#include "platform/native/IQuellAppController.h"

namespace gameplay {

void KeepInStepWithApp(core::LocalStorage& storage) {
    core::AllContexts().AddCallback<platform::IQuellAppController>(
        storage, [&storage](platform::IQuellAppController& app) {
            app.RemoveUserData.Add(storage, [&storage](const std::function<void()>& done) {
                storage.RemoveUserData();
                done();
            });
            app.SessionStateChanged.Add(storage, [&storage](platform::QuellSessionState state) {
                using enum platform::QuellSessionState;
                if (state == may_stop || state == stopped) storage.Finish();
            });
        });
}

}  // namespace gameplay
