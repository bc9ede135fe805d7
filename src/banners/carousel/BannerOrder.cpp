#include "banners/carousel/BannerOrder.h"

#include <algorithm>

namespace banners {

namespace {

bool StandsBefore(const BannerSlot& arriving, const BannerSlot& present) {
    const BannerData &one = arriving.Data(), &other = present.Data();
    if (one.OrderPriority != other.OrderPriority) return one.OrderPriority < other.OrderPriority;
    const bool haveDates = one.StartDate && other.StartDate;
    if (haveDates && *one.StartDate != *other.StartDate) return *one.StartDate < *other.StartDate;
    if (one.Id != other.Id) return one.Id < other.Id;  // whichever comes first: the same in each run
    return !arriving.Index || *arriving.Index <= *present.Index;
}

}  // namespace

void BannerOrder::Add(BannerSlot& slot) {
    if (std::ranges::find(_slots, &slot) != _slots.end()) return;
    const auto place =
        std::ranges::find_if(_slots, [&](BannerSlot* each) { return StandsBefore(slot, *each); });
    _slots.insert(place, &slot);
    Number();
}

void BannerOrder::Remove(BannerSlot& slot) {
    std::erase(_slots, &slot);
    Number();
}

void BannerOrder::Number() {
    for (int i = 0; i < Count(); ++i) _slots[static_cast<std::size_t>(i)]->Index = i;
}

}  // namespace banners
