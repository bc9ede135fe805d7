#pragma once

#include "engine/scene/Component.h"

namespace core {

/// Beside a LocalizedSdfTextField: its Arabic text keeps the vowel signs, as solemn texts do.
class ArabicVowels final : public engine::Component {
public:
    void Fields(engine::Visitor&) {}
};

}  // namespace core
