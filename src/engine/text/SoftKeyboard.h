#pragma once

#include "engine/base/Math.h"
#include "engine/base/Ref.h"

#include <vector>

namespace engine {

class Batch;
struct RawPointer;

/// The desktop's replacement for the keyboard that a phone shows over the game. It is drawn on top, and
/// players type by tapping its keys. Real keys work, too.
class SoftKeyboard final : public Tracked {
public:
    SoftKeyboard();
    void Draw(Batch& batch, Vec2 pixels) const;  // `pixels` is the size of the drawn screen

private:
    struct Key {
        char32_t Letter;
        Box Place;  // the key's box on the screen, in pixels of the device
    };
    std::vector<Key> Keys() const;
    void Take(const RawPointer& pointer);
};

}  // namespace engine
