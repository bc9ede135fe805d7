#include "screens/settings/DataRemoval.h"

#include "core/container/ProjectContext.h"
#include "core/data/ApplicationUtils.h"
#include "core/storage/LocalStorage.h"
#include "platform/native/IQuellAppController.h"
#include "ui/popups/BusyOverlay.h"
#include "ui/windows/IWindowsManager.h"

namespace screens {

using core::ProjectContext;

void DataRemoval::Start(core::LocalStorage& storage, platform::IQuellAppController& app) {
    // The records that name these files are deleted, too.
    storage.UserDataRemoved.Add(*this, [&storage] {
        storage.Disk().Change({core::FileChange::Kind::Remove, core::ApplicationUtils::OpsResources(), {}});
    });
    app.RemoveUserData.Add(*this, [](const std::function<void()>& done) {
        auto* windows = ProjectContext::GetInstance<ui::IWindowsManager>();
        if (windows) windows->Open<ui::BusyOverlayWindowController>({.IsPopup = true});
        done();
    });
    app.UserDataRemoved.Add(*this, [] {
        auto* windows = ProjectContext::GetInstance<ui::IWindowsManager>();
        if (windows) windows->Close<ui::BusyOverlayWindowController>();
    });
    SetInitialized();
}

}  // namespace screens
