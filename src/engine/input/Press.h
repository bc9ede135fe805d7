#pragma once

#include "engine/input/PointerEvents.h"

namespace engine {

/// One finger from its press to its release. Decides whether this is a tap or a drag, and calls the nodes.
///
/// The nodes for each kind of event are chosen at the press and stay the same until the release. There is no
/// click after a drag.
class Press {
public:
    Press(int id, Vec2 position);

    int Id() const { return _event.Id; }
    Vec2 Position() const { return _event.Position; }

    void Begin();
    void Move(Vec2 position);
    void Release(Vec2 position);
    /// Ends the press without `OnPointerUp` and without a click.
    void Cancel();
    /// Forgets nodes that are destroyed, inactive or no longer take touches.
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
    bool _isOver = true;  // whether the finger is still on the node that it pressed
};

}  // namespace engine
