#pragma once

#include "engine/base/EnumNames.h"
#include "engine/base/Math.h"

namespace engine {

enum class Axis { Horizontal, Vertical };
InCamelCase Names(Axis);

/// What a rectangle asks of the group or fitter that sizes it, along one axis. Below 0: says nothing.
struct LayoutWishes {
    float Min = -1;
    float Preferred = -1;
    float Flexible = -1;  // its share of what is left over
};

/// A component that knows how large its rectangle would like to be: a text, a group, a LayoutElement.
/// It counts while it is enabled.
class LayoutSource {
public:
    virtual ~LayoutSource() = default;
    /// Asked anew in every pass, horizontal first. When vertical is asked, the rectangle has its final width
    /// already, so a wrapped text knows its lines.
    virtual LayoutWishes Wishes(Axis axis) = 0;
    /// Of several sources on a node the highest decides each value that it gives.
    virtual int LayoutPriority() const { return 0; }
};

}  // namespace engine
