#pragma once

#include "engine/base/Math.h"
#include "engine/base/Ref.h"

#include <vector>

namespace engine {

class Batch;
struct RawPointer;

/// The keyboard that a phone slides over the game, played by the desktop: it is drawn over everything, and
/// a tap on a key types. Real keys work all the while.
class SoftKeyboard final : public Tracked {
public:
    SoftKeyboard();
    void Draw(Batch& batch, Vec2 pixels) const;  // on a screen drawn with so many

private:
    struct Key {
        char32_t Letter;
        Box Place;  // in pixels of the device
    };
    std::vector<Key> Keys() const;
    void Take(const RawPointer& pointer);
};

}  // namespace engine
