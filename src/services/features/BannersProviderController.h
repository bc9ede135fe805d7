#pragma once

#include <vector>

namespace services {

class IBannersControllerProvider;

/// Through which features put banners on the main menu. Each new menu asks all of them, in the order in which
/// they registered: `Feature::AddTo<BannersProviderController>(banners)`.
class BannersProviderController final {
public:
    using Providers = std::vector<IBannersControllerProvider*>;

    void Register(IBannersControllerProvider& provider) { _providers.push_back(&provider); }
    void Unregister(IBannersControllerProvider& provider) { std::erase(_providers, &provider); }
    const Providers& GetProviders() const { return _providers; }

private:
    Providers _providers;
};

}  // namespace services
