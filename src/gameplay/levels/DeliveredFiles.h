#pragma once

#include "gameplay/levels/IRemoteFiles.h"
#include "platform/delivery/ResourcesProvider.h"

#include <utility>

namespace gameplay {

/// Fetches level files from the makers' delivery service.
class DeliveredFiles final : public IRemoteFiles {
public:
    explicit DeliveredFiles(platform::ResourcesProvider& provider) : _provider(provider) {}

    void GetResourcePath(const std::string& resourceId,
        std::function<void(engine::Path copy)> onSuccess,
        std::function<void()> onFailed) override {
        _provider.GetResourcePathAsync(resourceId, std::move(onSuccess), std::move(onFailed));
    }
    void InvalidateResource(const std::string& resourceId) override {
        _provider.InvalidateResource(resourceId);
    }

private:
    platform::ResourcesProvider& _provider;
};

}  // namespace gameplay
