#include "events/core/config/MasterConfig.h"

#include <cctype>

namespace events {

namespace {

/// Whether two lists have the same elements, in any order.
template <class T, class Same = std::equal_to<>>
bool AreSame(const std::vector<T>& left, const std::vector<T>& right, Same isSame = {}) {
    return left.size() == right.size() && std::ranges::all_of(left, [&](const T& one) {
        return std::ranges::any_of(right, [&](const T& other) { return isSame(one, other); });
    });
}

}  // namespace

std::string NameInLog(EventPackageType type) {
    std::string name(engine::NameOf(type));
    name.front() = static_cast<char>(std::tolower(name.front()));
    return name;
}

std::uint32_t MasterConfigEvent::AwardOf(std::uint32_t value) const {
    const auto found = std::ranges::find(Awards, value, &MasterConfigEventAward::Value);
    return found == Awards.end() ? 0 : found->AwardId;
}

bool MasterConfigEvent::IsSameAs(const MasterConfigEvent& other) const {
    return Meta == other.Meta && AreSame(Packages, other.Packages) && AreSame(Awards, other.Awards) &&
           AreSame(Avatars, other.Avatars) && SpecificConfigData == other.SpecificConfigData;
}

bool MasterConfig::IsSameAs(const MasterConfig& other) const {
    return AreSame(
        Content, other.Content, [](const auto& one, const auto& two) { return one.IsSameAs(two); });
}

}  // namespace events
