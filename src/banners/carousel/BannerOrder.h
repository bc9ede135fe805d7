#pragma once

#include "banners/carousel/BannerSlot.h"

#include <vector>

namespace banners {

/// The banners that have a place, from left to right: by priority, then by their start, then where they stood
/// before. A new one stands before its equals.
class BannerOrder {
public:
    void Add(BannerSlot& slot);
    void Remove(BannerSlot& slot);

    int Count() const { return static_cast<int>(_slots.size()); }
    const std::vector<BannerSlot*>& Slots() const { return _slots; }

private:
    void Number();

    std::vector<BannerSlot*> _slots;
};

}  // namespace banners
