#pragma once

#include "engine/data/Files.h"

#include <functional>
#include <string>

namespace gameplay {

/// The makers' servers, which may have newer level files than the game came with.
class IRemoteFiles {
public:
    virtual ~IRemoteFiles() = default;

    /// Answers once, on the main thread, with a copy of the newest file; perhaps before this call returns.
    virtual void GetResourcePath(const std::string& resourceId,
        std::function<void(engine::Path copy)> onSuccess,
        std::function<void()> onFailed) = 0;
    /// That copy was unsound: the next request shall fetch another one.
    virtual void InvalidateResource(const std::string& resourceId) = 0;
};

}  // namespace gameplay
