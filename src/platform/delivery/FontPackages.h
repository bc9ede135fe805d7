#pragma once

#include "core/localization/SdfFontsController.h"
#include "platform/delivery/ResourcesProvider.h"

#include <utility>

namespace platform {

/// Fonts from the makers' delivery service.
class FontPackages final : public core::IFontPackages {
public:
    explicit FontPackages(ResourcesProvider& resources) : _resources(resources) {}

    std::optional<engine::Path> Find(const std::string& package) override {
        if (!_resources.IsResourceCached(package)) return std::nullopt;
        return _resources.GetResourcePath(package);
    }
    void Fetch(
        const std::string& package, const engine::Tracked& owner, std::function<void()> done) override {
        const auto tell = engine::Guard(owner, [done = std::move(done)](const engine::Path&) { done(); });
        _resources.GetResourcePathAsync(package, tell, {}, tell);
    }
    void Drop(const std::string& package) override { _resources.InvalidateResource(package); }

private:
    ResourcesProvider& _resources;
};

}  // namespace platform
