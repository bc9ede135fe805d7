#pragma once

#include "core/container/VInitializeBase.h"

#include <string>

namespace platform {
class IQuellAppController;
class IQuellUtils;
}  // namespace platform

namespace shell {

/// Reports the present screen to the native side: when a window opens, and when the player returns to the
/// game.
class WindowsManagersResolver final : public core::VInitializeBase {
public:
    WindowsManagersResolver(platform::IQuellAppController& app, platform::IQuellUtils& utils)
        : _app(app), _utils(utils) {}

private:
    void OnInitialize() override;
    void Report() const;

    platform::IQuellAppController& _app;
    platform::IQuellUtils& _utils;
    std::string _lastRegisteredScreenId;
};

}  // namespace shell
