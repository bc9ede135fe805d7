#pragma once

#include "banners/carousel/BannerSlot.h"

#include <vector>

namespace banners {

/// The banners that still have something to do, in the order of their newest wishes. Each stands in it once.
class BannerQueue {
public:
    void Add(Banner& banner);
    void Remove(const Banner& banner) { std::erase(_waiting, &banner); }
    bool IsEmpty() const { return _waiting.empty(); }
    Banner& TakeFirst();
    /// Those that come together when the menu opens: all that are to be shown, but for a first visit, which
    /// deserves a moment of its own.
    std::vector<Banner*> TakeTogether();

private:
    std::vector<Banner*> _waiting;
};

}  // namespace banners
