#pragma once

#include "engine/input/PointerEvents.h"

namespace engine {

/// One finger from its press to its release: decides whether that is a tap or a drag, and who hears of it.
///
/// The nodes that take each kind of event are found at the press and keep it to the end, wherever the
/// finger goes. After a drag there is no click.
class Press {
public:
    Press(int id, Vec2 position);

    int Id() const { return _event.Id; }
    Vec2 Position() const { return _event.Position; }

    void Begin();
    void Move(Vec2 position);
    void Release(Vec2 position);
    /// The finger was taken away: no up, no click.
    void Cancel();
    /// Lets go of nodes that are gone, switched off or cut off from input.
    void Check();

private:
    void Follow(Vec2 position);
    void BeginDrag();
    void EndDrag();
    void Leave();
    void LetGo();

    PointerEvent _event;
    Ref<Node> _up, _click, _exit;
    Ref<Node> _drag;
    bool _isOver = true;  // the finger is still on what it pressed
};

}  // namespace engine
