#pragma once

#include "engine/base/Event.h"

#include <map>
#include <string>
#include <string_view>

namespace services {

/// The number of news behind each entry of the Me hub. Each entry shows its own number, the Me tab the sum.
///   news.Set("awards", unwatched);
class NewsCounts final {
public:
    /// Something is new, but there is no number: the badge is a dot.
    static constexpr int Dot = -1;

    /// Sets the number of news; 0 removes the badge.
    void Set(const std::string& entry, int count);
    int Of(std::string_view entry) const;
    /// The sum of all numbers. If all are 0, it is `Dot` when any entry has a dot.
    int Sum() const;
    engine::Event<> Changed;

private:
    std::map<std::string, int, std::less<>> _counts;
};

}  // namespace services
