#pragma once

#include "engine/data/Files.h"

#include <functional>
#include <string>

namespace gameplay {

/// The makers' servers, which may have newer level files than the game.
class IRemoteFiles {
public:
    virtual ~IRemoteFiles() = default;

    /// Gets a copy of the newest file with this resource id. Calls one of the two functions, once, on the
    /// main thread, perhaps before this call returns.
    virtual void GetResourcePath(const std::string& resourceId,
        std::function<void(engine::Path copy)> onSuccess,
        std::function<void()> onFailed) = 0;
    /// Marks the downloaded copy of this file as damaged, so that the next request fetches a new one.
    virtual void InvalidateResource(const std::string& resourceId) = 0;
};

}  // namespace gameplay
