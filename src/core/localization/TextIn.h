#pragma once

#include "core/localization/LocalizationController.h"
#include "core/runtime/FeatureScope.h"
#include "engine/data/Keys.h"

#include <string>

namespace core {

/// A text as a feature shows it, or the game without any: the package's own, or else the game's.
inline std::string TextIn(
    const FeatureContent* feature, const LocalizationController& texts, const engine::TextKey& key) {
    const std::string* own = feature ? feature->FindText(key, texts.GetActual()) : nullptr;
    return own ? *own : texts.GetValueByKey(key);
}
/// The same below a scope, or outside any.
inline std::string TextIn(
    const FeatureScope* scope, const LocalizationController& texts, const engine::TextKey& key) {
    return TextIn(scope ? scope->Content().get() : nullptr, texts, key);
}

}  // namespace core
