#pragma once

#include "core/localization/LocalizationController.h"
#include "core/runtime/FeatureScope.h"
#include "engine/data/Keys.h"

#include <string>

namespace core {

/// The text for a key, first from the feature's package, if there is one, then from the game.
inline std::string TextIn(
    const FeatureContent* feature, const LocalizationController& texts, const engine::TextKey& key) {
    const std::string* own = feature ? feature->FindText(key, texts.GetActual()) : nullptr;
    return own ? *own : texts.GetValueByKey(key);
}
/// The text for a key, first from the package of a `FeatureScope`, if there is one, then from the game.
inline std::string TextIn(
    const FeatureScope* scope, const LocalizationController& texts, const engine::TextKey& key) {
    return TextIn(scope ? scope->Content().get() : nullptr, texts, key);
}

}  // namespace core
