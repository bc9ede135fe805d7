#pragma once

#include "engine/scene/Component.h"

namespace core {

/// Added to a node with a `LocalizedSdfTextField`, it keeps the vowel signs of Arabic texts, for solemn ones.
class ArabicVowels final : public engine::Component {
public:
    void Fields(engine::Visitor&) {}
};

}  // namespace core
