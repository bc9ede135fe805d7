#pragma once

#include "engine/base/Event.h"

#include <map>
#include <string>
#include <string_view>

namespace services {

/// How much is new behind each entry of the Me hub. Entries show their own count, the Me tab the sum.
///   news.Set("awards", unwatched);
class NewsCounts final {
public:
    /// Something is new, and how much doesn't matter: a dot in place of a number.
    static constexpr int Dot = -1;

    /// 0 takes the badge away.
    void Set(const std::string& entry, int count);
    int Of(std::string_view entry) const;
    /// The sum of the numbers; without any, a dot if one entry has one.
    int Sum() const;
    engine::Event<> Changed;

private:
    std::map<std::string, int, std::less<>> _counts;
};

}  // namespace services
