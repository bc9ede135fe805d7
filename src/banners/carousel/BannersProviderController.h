#pragma once

#include "banners/carousel/Banner.h"

#include <vector>

namespace banners {

/// Through which features put banners on the main menu: `Feature::AddTo<BannersProviderController>(banner)`.
class BannersProviderController final : public engine::Tracked {
public:
    void Register(Banner& banner);
    void Unregister(Banner& banner);

    const std::vector<Banner*>& Banners() const { return _banners; }
    /// For the present menu.
    engine::Event<Banner&> Registered, Unregistered;

private:
    std::vector<Banner*> _banners;
};

}  // namespace banners
