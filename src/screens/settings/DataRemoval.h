#pragma once

#include "core/container/Service.h"

namespace core {
class LocalStorage;
}
namespace platform {
class IQuellAppController;
}

namespace screens {

/// Deletes all data of the player. Downloaded levels, fonts and texts stay. A window covers the screen until
/// every service has deleted its part.
class DataRemoval final : public core::Service<core::LocalStorage, platform::IQuellAppController> {
    void Start(core::LocalStorage& storage, platform::IQuellAppController& app) override;
};

}  // namespace screens
