#pragma once

#include "banners/carousel/Banner.h"

#include <vector>

namespace banners {

/// All banners of the main menu. Features add theirs with
/// `Feature::AddTo<BannersProviderController>(banner)`.
class BannersProviderController final : public engine::Tracked {
public:
    void Register(Banner& banner);
    void Unregister(Banner& banner);

    const std::vector<Banner*>& Banners() const { return _banners; }
    /// Raised for the menu that is open, when a feature adds or removes a banner.
    engine::Event<Banner&> Registered, Unregistered;

private:
    std::vector<Banner*> _banners;
};

}  // namespace banners
