#include "events/core/life/GradualLaunch.h"

#include "core/serializer/Records.h"

#include <algorithm>

namespace events {

std::optional<GradualLaunchConfig> GradualLaunchConfig::Read(
    std::span<const std::uint8_t> specificConfigData) {
    const std::string_view bytes(
        reinterpret_cast<const char*>(specificConfigData.data()), specificConfigData.size());
    auto config = core::ReadRecord<GradualLaunchConfig>(bytes);
    return config && config->IsValid() ? std::optional(std::move(*config)) : std::nullopt;
}

bool GradualLaunchConfig::IsValid() const {
    return !Conditions.empty() && Count <= Conditions.size() &&
           std::ranges::none_of(Conditions, [](const auto& condition) { return condition.second == 0; });
}

}  // namespace events
