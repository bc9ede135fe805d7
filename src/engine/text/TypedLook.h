#pragma once

#include "engine/base/Math.h"

#include <cstddef>
#include <string>

namespace engine {

/// A component beside the label of a single-line input. It shows the typed text for scripts whose letters
/// join or run from right to left. Places are in the label's space.
class TypedLook {
public:
    virtual void ShowTyped(const std::string& text) = 0;
    virtual bool RunsFromRight() const = 0;
    virtual Box CaretAt(std::size_t character) = 0;
    virtual std::size_t CharacterAt(Vec2 point) = 0;

protected:
    ~TypedLook() = default;
};

}  // namespace engine
