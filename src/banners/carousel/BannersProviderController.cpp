#include "banners/carousel/BannersProviderController.h"

namespace banners {

void BannersProviderController::Register(Banner& banner) {
    _banners.push_back(&banner);
    Registered.Raise(banner);
}

void BannersProviderController::Unregister(Banner& banner) {
    if (std::erase(_banners, &banner) > 0) Unregistered.Raise(banner);
}

}  // namespace banners
