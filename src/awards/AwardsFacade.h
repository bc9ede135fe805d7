#pragma once

#include "awards/server/AwardPictures.h"
#include "awards/server/AwardsCatalog.h"
#include "awards/server/AwardsServer.h"
#include "awards/server/AwardsSync.h"
#include "awards/state/AwardsManager.h"
#include "core/container/Service.h"
#include "services/features/Feature.h"
#include "services/features/IAwardsInitializer.h"

#include <functional>
#include <memory>

namespace platform {
class VNetwork;
}
namespace services {
class NewsCounts;
}

namespace awards {

class AwardsFacade;

struct AwardsSetup {
    std::shared_ptr<const AwardsManagerSettings> Settings;
    std::function<void(AwardsFacade&)> Started;  // called when other features may give awards
    // Keeps what the servers answered last, so that the next start of the game asks only for news. It may
    // also have awards of older games. Null: each start asks for everything.
    std::shared_ptr<core::IDataProvider> DataProvider;
};

/// The service through which the rest of the game uses awards.
class AwardsFacade final : public core::ServiceAs<services::IAwardsInitializer,
                               core::LocalStorage,
                               platform::VNetwork,
                               services::NewsCounts,
                               core::LocalizationController> {
public:
    explicit AwardsFacade(AwardsSetup setup) : _setup(std::move(setup)) {}

    bool IsAwardsFeatureEnabled() const override { return _parts && !_parts->Manager.Tabs().empty(); }
    int GetTotalUnwatched() const override { return _parts ? _parts->Manager.NewCount() : 0; }
    std::shared_ptr<const ui::MeWindowElementSettingsBase> HubEntry() const override;
    void OpenWindow(ui::IWindowsManager& windows, services::AwardsScreenData data) override;

    AwardsManager& Manager() { return _parts->Manager; }
    AwardsCatalog& Catalog() { return _parts->Catalog; }
    AwardPictures& Pictures() { return _parts->Pictures; }
    AwardsSync& Sync() { return _parts->Sync; }
    const AwardsManagerSettings& Settings() const { return *_setup.Settings; }

    /// Asks the server for the catalog of awards again at once, because the player is looking at the awards.
    void AskAgain();
    // Raised by `AskAgain` if the player has no cups. The feature with the daily levels then loads their
    // calendar.
    engine::Event<> CupsMissed;

private:
    void Start(core::LocalStorage& storage,
        platform::VNetwork& network,
        services::NewsCounts& news,
        core::LocalizationController& texts) override;
    void TellNews();

    struct Parts {
        Parts(core::LocalStorage& storage, platform::VNetwork& network, const AwardsSetup& setup);
        AwardsServer Server;
        AwardsCatalog Catalog;
        AwardsManager Manager;
        AwardPictures Pictures;
        AwardsSync Sync;
    };

    const AwardsSetup _setup;
    std::unique_ptr<Parts> _parts;  // the objects of this service; null before `Start`
    services::NewsCounts* _news = nullptr;
    services::Feature _game;
};

}  // namespace awards
