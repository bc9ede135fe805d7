#pragma once

#include "engine/base/EnumNames.h"
#include "engine/base/Math.h"

namespace engine {

enum class Axis { Horizontal, Vertical };
InCamelCase Names(Axis);

/// The sizes that a rectangle asks for along one axis. A value below 0 isn't set.
struct LayoutWishes {
    float Min = -1;
    float Preferred = -1;
    float Flexible = -1;  // its share of the room that is left over
};

/// A component that asks for a size for its rectangle: a text, a group, a `LayoutElement`. Disabled ones
/// aren't asked.
class LayoutSource {
public:
    virtual ~LayoutSource() = default;
    /// The size that this component asks for. The rectangle has its final width before this is called for the
    /// height, so a wrapped text knows its lines.
    virtual LayoutWishes Wishes(Axis axis) = 0;
    /// If a node has several sources, the one with the highest priority decides each value that it sets.
    virtual int LayoutPriority() const { return 0; }
};

}  // namespace engine
