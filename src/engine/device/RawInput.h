#pragma once

#include "engine/base/Event.h"
#include "engine/base/Math.h"

#include <string>

namespace engine {

enum class PointerPhase { Down, Move, Up, Wheel };

/// An event of a finger or the mouse, before it is known which node is touched.
struct RawPointer {
    int Id = 0;  // 0 for the mouse; fingers count from 1
    PointerPhase Phase = PointerPhase::Move;
    Vec2 Position;  // pixels of the device from its bottom left, even if the window shows it smaller
    Vec2 Wheel;     // steps of the mouse wheel; y is positive for up
};

struct RawKey {
    int Code = 0;  // one of SDL's constants, such as SDLK_ESCAPE
    bool IsDown = false;
    bool IsRepeat = false;  // raised again and again while a key is held down
};

/// All input of the player, as it comes from the window. Pointers, keys and text inputs listen to these
/// events. Scripts and tests raise the same ones. All are raised in the first step of a frame.
class RawInput {
public:
    Event<const RawPointer&> Pointer;
    Event<const RawKey&> Key;
    Event<const std::string&> Text;  // typed characters in UTF-8
};

RawInput& RawEvents();

}  // namespace engine
