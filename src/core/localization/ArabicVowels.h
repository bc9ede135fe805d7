#pragma once

#include "engine/scene/Component.h"

namespace core {

/// Keeps the vowel signs in the Arabic text of its node, for festive texts and for what players type. All
/// other Arabic texts are shown without them. The node must have a `LocalizedSdfTextField`.
class ArabicVowels final : public engine::Component {
public:
    void Fields(engine::Visitor&) {}
};

}  // namespace core
