#include "engine/base/DidYouMean.h"

#include <algorithm>
#include <cstddef>
#include <vector>

namespace engine {

namespace {

bool IsSame(char a, char b) {
    const auto small = [](char c) { return c >= 'A' && c <= 'Z' ? c - 'A' + 'a' : c; };
    return small(a) == small(b);
}

/// Counts the letters by which two names differ: missing, extra, wrong or swapped ones.
std::size_t Slips(std::string_view name, std::string_view known) {
    std::vector<std::size_t> before, last, now(known.size() + 1);
    for (std::size_t i = 0; i < now.size(); ++i) now[i] = i;
    for (std::size_t row = 1; row <= name.size(); ++row) {
        before = std::move(last);
        last = now;
        now[0] = row;
        for (std::size_t i = 1; i < now.size(); ++i) {
            const std::size_t other = IsSame(name[row - 1], known[i - 1]) ? 0 : 1;
            now[i] = std::min({last[i] + 1, now[i - 1] + 1, last[i - 1] + other});
            const bool areSwapped = row > 1 && i > 1 && IsSame(name[row - 1], known[i - 2]) &&
                                    IsSame(name[row - 2], known[i - 1]);
            if (areSwapped) now[i] = std::min(now[i], before[i - 2] + 1);
        }
    }
    return now.back();
}

}  // namespace

std::string DidYouMean(std::string_view name, std::span<const std::string> known) {
    constexpr std::size_t lettersForASlip = 5;
    std::size_t least = 2 + name.size() / lettersForASlip;
    const std::string* nearest = nullptr;
    for (const std::string& each : known) {
        const std::size_t shorter = std::min(name.size(), each.size());
        if (std::max(name.size(), each.size()) - shorter >= least) continue;
        const std::size_t slips = Slips(name, each);
        if (slips >= least || slips >= shorter) continue;
        least = slips;
        nearest = &each;
    }
    return nearest ? "; did you mean '" + *nearest + "'?" : "";
}

}  // namespace engine
