#include "tournaments/ui/CalibrationText.h"

#include "core/container/ProjectContext.h"
#include "core/localization/TextIn.h"
#include "engine/base/Format.h"

#include <string_view>

namespace tournaments {

CalibrationText CalibrationText::Read(const std::string& text) {
    constexpr std::string_view begin = "<c_desc_h>", end = "</c_desc_h>";
    const std::size_t from = text.find(begin), to = text.find(end, from);
    if (to == std::string::npos) return {.Before = text};
    const std::size_t marked = from + begin.size();
    return {text.substr(0, from), text.substr(marked, to - marked), text.substr(to + end.size())};
}

CalibrationText CalibrationText::Of(const engine::Node& shownBy,
    int levels,
    const engine::TextKey& oneLevelKey,
    const engine::TextKey& manyLevelsKey) {
    const auto& texts = *core::ProjectContext::GetInstance<core::LocalizationController>();
    const engine::TextKey& key = levels == 1 ? oneLevelKey : manyLevelsKey;
    const std::string text = core::TextIn(core::FeatureScope::Of(shownBy), texts, key);
    return Read(engine::Format(text, std::to_string(levels)));
}

}  // namespace tournaments
