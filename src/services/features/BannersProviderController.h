#pragma once

#include <memory>
#include <vector>

namespace services {

class IBannersControllerProvider;

/// Through which features put banners on the main menu. Each new menu asks all of them, in the order in which
/// they registered.
class BannersProviderController final {
public:
    using Providers = std::vector<std::shared_ptr<IBannersControllerProvider>>;

    void Register(std::shared_ptr<IBannersControllerProvider> provider) {
        _providers.push_back(std::move(provider));
    }
    const Providers& GetProviders() const { return _providers; }

private:
    Providers _providers;
};

}  // namespace services
