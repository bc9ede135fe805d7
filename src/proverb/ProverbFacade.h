#pragma once

#include "banners/carousel/Banner.h"
#include "core/container/Service.h"
#include "core/storage/SavedRecord.h"
#include "platform/network/Ask.h"
#include "proverb/ProverbData.h"
#include "services/features/Feature.h"
#include "services/notifications/LocalNotifications.h"

#include <memory>
#include <optional>

namespace core {
class LocalizationController;
}
namespace platform {
class IConfigController;
}

namespace proverb {

/// The arguments of the module. If a feature needs something from the game above it, such as a way back, it
/// gets a function here.
struct ProverbSetup {
    std::shared_ptr<const ProverbSettings> Settings;
};

/// The whole feature. Each time the game starts, it asks its server for the saying of the day and keeps the
/// answer. The remote key `proverb_enabled` removes the feature from the game and brings it back.
class ProverbFacade final : public core::Service<core::LocalStorage,
                                core::LocalizationController,
                                platform::IConfigController,
                                platform::VNetwork>,
                            public services::ILocalNotificationProvider {
public:
    explicit ProverbFacade(ProverbSetup setup) : _setup(std::move(setup)) {}

    std::vector<services::LocalNotificationData> GetNotifications() override;

private:
    void Start(core::LocalStorage& storage,
        core::LocalizationController& texts,
        platform::IConfigController& config,
        platform::VNetwork& network) override;
    void Switch(bool isOn);
    void Join();
    void AskServer();
    bool HasNew() const { return (*_data)->Number != (*_data)->SeenNumber; }
    bool OpenWindow();

    const ProverbSetup _setup;
    const core::LocalizationController* _texts = nullptr;
    std::optional<core::SavedRecord<ProverbData>> _data;
    std::optional<platform::Ask<Saying>> _saying;
    std::optional<banners::Banner> _banner;
    engine::Event<> _came;  // raised when the server has sent a new saying
    bool _isOn = false;
    services::Feature _game;  // the last member, so that it ends before the objects that it offers
};

}  // namespace proverb
