#pragma once

#include "core/localization/LocalizationController.h"
#include "core/runtime/FeatureScope.h"

#include <string>

namespace core {

/// A text as it is shown below a scope, or outside any: the package's own, or else the game's.
inline std::string TextIn(
    const FeatureScope* scope, const LocalizationController& texts, const std::string& key) {
    const std::string* own = scope ? scope->FindText(key, texts.GetActual()) : nullptr;
    return own ? *own : texts.GetValueByKey(key);
}

}  // namespace core
