#pragma once

#include "engine/base/Event.h"
#include "engine/base/Math.h"

#include <string>

namespace engine {

enum class PointerPhase { Down, Move, Up, Wheel };

/// What one finger or the mouse did, before anybody asks what lies below it.
struct RawPointer {
    int Id = 0;  // the mouse is 0, fingers count from 1
    PointerPhase Phase = PointerPhase::Move;
    Vec2 Position;  // pixels of the device from its bottom left, also when the window shows it smaller
    Vec2 Wheel;     // steps, y up
};

struct RawKey {
    int Code = 0;  // as SDL names them: SDLK_ESCAPE
    bool IsDown = false;
    bool IsRepeat = false;  // it has been held down for a while
};

/// Where the window leaves what a player does; pointers, keys and text inputs listen.
/// Scripts and tests raise the same events. All come in the first step of a frame.
class RawInput {
public:
    Event<const RawPointer&> Pointer;
    Event<const RawKey&> Key;
    Event<const std::string&> Text;  // typed characters, UTF-8
};

RawInput& RawEvents();

}  // namespace engine
