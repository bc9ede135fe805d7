#include "services/features/NewsCounts.h"

#include <algorithm>

namespace services {

void NewsCounts::Set(const std::string& entry, int count) {
    if (Of(entry) == count) return;
    _counts[entry] = count;
    Changed.Raise();
}

int NewsCounts::Of(std::string_view entry) const {
    const auto known = _counts.find(entry);
    return known == _counts.end() ? 0 : known->second;
}

int NewsCounts::Sum() const {
    int sum = 0;
    bool hasDot = false;
    for (const auto& [entry, count] : _counts) {
        sum += std::max(0, count);
        hasDot |= count < 0;
    }
    return sum == 0 && hasDot ? Dot : sum;
}

}  // namespace services
