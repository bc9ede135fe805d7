#pragma once

#include "core/container/Service.h"

namespace core {
class LocalStorage;
}
namespace platform {
class IQuellAppController;
class ResourcesProvider;
}  // namespace platform

namespace screens {

/// Deletes all data of the player, with everything that was downloaded. A window covers the screen until
/// every service has deleted its part.
class DataRemoval final
    : public core::Service<core::LocalStorage, platform::IQuellAppController, platform::ResourcesProvider> {
    void Start(core::LocalStorage& storage,
        platform::IQuellAppController& app,
        platform::ResourcesProvider& resources) override;
};

}  // namespace screens
