#include "events/core/ui/EventColorNames.h"

namespace events {

std::shared_ptr<const core::FeatureContent> WithColors(
    const core::FeatureContent& event, std::initializer_list<std::span<const ColorName>> names) {
    auto content = std::make_shared<core::FeatureContent>(event);
    for (const auto& some : names) {
        for (const auto& [control, own] : some) content->ColorNames[std::string(control)] = own;
    }
    return content;
}

}  // namespace events
