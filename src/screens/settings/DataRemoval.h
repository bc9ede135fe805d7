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

/// The player wants all their data gone: what was downloaded goes as well, and the screen is covered until
/// everybody who keeps something has erased it.
class DataRemoval final
    : public core::Service<core::LocalStorage, platform::IQuellAppController, platform::ResourcesProvider> {
    void Start(core::LocalStorage& storage,
        platform::IQuellAppController& app,
        platform::ResourcesProvider& resources) override;
};

}  // namespace screens
