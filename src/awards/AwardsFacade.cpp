#include "awards/AwardsFacade.h"

#include "awards/ui/AwardsPane.h"
#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "core/runtime/ScreenUtils.h"
#include "engine/assets/Assets.h"
#include "engine/net/Reachability.h"
#include "platform/network/VNetwork.h"
#include "services/features/NewsCounts.h"
#include "ui/hub/MeWindowElements.h"
#include "ui/windows/UiSceneSettings.h"

namespace awards {

using core::ProjectContext;

AwardsFacade::Parts::Parts(core::LocalStorage& storage, platform::VNetwork& network, const AwardsSetup& setup)
    : Server(network, setup.Settings), Catalog(storage, Server, setup.DataProvider),
      Manager(storage, Catalog, setup.Settings, setup.DataProvider),
      Pictures(network, Catalog, setup.Settings), Sync(storage, Manager, Server, setup.DataProvider) {}

void AwardsFacade::Start(core::LocalStorage& storage,
    platform::VNetwork& network,
    services::NewsCounts& news,
    core::LocalizationController&) {
    _parts = std::make_unique<Parts>(storage, network, _setup);
    _news = &news;
    Manager().NewCountChanged.Add(*this, &AwardsFacade::TellNews);
    Catalog().Updated.Add(*this, [this](bool) { Manager().CheckNew(); });
    storage.UserDataRemoved.Add(*this, &AwardsFacade::TellNews);
    Manager().CheckNew();  // without a catalog no award is new yet
    TellNews();
    Catalog().Update();

    using services::ProjectScenes;
    _game.AddWindows({ProjectScenes::Menu}, engine::Assets().Get<ui::UiSceneSettings>("awards/windows"));
    _game.AddScreen({"awards_screen", [this] {
                         services::OnMainScreen(
                             [this] { OpenWindow(*ProjectContext::GetInstance<ui::IWindowsManager>(), {}); });
                     }});
    if (_setup.Started) _setup.Started(*this);
    SetInitialized();
}

void AwardsFacade::TellNews() {
    const int count = Manager().NewCount();
    _news->Set("awards", count);
    UnwatchedCountChanged.Raise(count);
}

void AwardsFacade::AskAgain() {
    // Without a network nothing new is asked. A question that waits for the network ends, so that the player
    // can ask again.
    if (engine::IsOffline()) return Catalog().Hurry();
    Catalog().Update();
    Catalog().Hurry();
    if (Manager().Cups().empty()) CupsMissed.Raise();
}

std::shared_ptr<const ui::MeWindowElementSettingsBase> AwardsFacade::HubEntry() const {
    auto entry = std::make_shared<ui::MeWindowElementSettingsBase>(
        engine::Assets().Copy<ui::MeWindowElementSettingsBase>("awards/hub_entry"));
    entry->GetContentTemplateFunc = [] {
        return engine::Assets().Get<engine::Template>(
            core::ScreenUtils::IsTablet() ? "awards/pane_tablet" : "awards/pane");
    };
    return entry;
}

void AwardsFacade::OpenWindow(ui::IWindowsManager& windows, services::AwardsScreenData data) {
    ui::OpenPage<AwardsWindow>(windows, std::move(data));
}

}  // namespace awards
