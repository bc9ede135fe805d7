#include "banners/carousel/BannerQueue.h"

#include <utility>

namespace banners {

void BannerQueue::Add(Banner& banner) {
    Remove(banner);
    _waiting.push_back(&banner);
}

Banner& BannerQueue::TakeFirst() {
    Banner* first = _waiting.front();
    _waiting.erase(_waiting.begin());
    return *first;
}

std::vector<Banner*> BannerQueue::TakeTogether() {
    std::vector<Banner*> together, later;
    for (Banner* banner : std::exchange(_waiting, {})) {
        const bool isFirstVisit = banner->_isAnimated && banner->_data.WasShownBefore == false;
        (banner->_isWanted && !isFirstVisit ? together : later).push_back(banner);
    }
    _waiting = std::move(later);
    return together;
}

}  // namespace banners
