#include "screens/settings/DataRemoval.h"

#include "core/container/ProjectContext.h"
#include "core/data/ApplicationUtils.h"
#include "core/storage/LocalStorage.h"
#include "platform/delivery/ResourcesProvider.h"
#include "platform/native/IQuellAppController.h"
#include "ui/popups/BusyOverlay.h"
#include "ui/windows/IWindowsManager.h"

namespace screens {

using core::ProjectContext;

void DataRemoval::Start(
    core::LocalStorage& storage, platform::IQuellAppController& app, platform::ResourcesProvider& resources) {
    storage.UserDataRemoved.Add(*this, [&storage, &resources] {
        using core::ApplicationUtils;
        for (const engine::Path& folder :
            {ApplicationUtils::GameResources(), ApplicationUtils::OpsResources()}) {
            storage.Disk().Change({core::FileChange::Kind::Remove, folder, {}});
        }
        resources.RemoveAll();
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
