#pragma once

#include "engine/base/Ref.h"

namespace platform {
class IConfigController;
}

namespace services {

/// Remote switches of the board.
class ConfigGroups final : public engine::Tracked {
public:
    explicit ConfigGroups(platform::IConfigController& config);

    /// Whether a player may zoom out until the whole field fits.
    bool IsFullZoomOutEnabled() const { return _isFullZoomOutEnabled; }

private:
    bool _isFullZoomOutEnabled = false;  // until the configuration has come
};

}  // namespace services
