#pragma once

#include "engine/base/Event.h"
#include "engine/device/RawInput.h"
#include "engine/input/Press.h"

#include <memory>
#include <vector>

namespace engine {

/// A finger on the screen, or the pressed mouse. Pixels from the bottom left.
struct Touch {
    int Id = 0;
    Vec2 Position;
    Vec2 Movement;  // since the last frame
    double PressTime = 0;
};

/// What the player does, as of this frame's third step. Components get pointer events by implementing
/// `PointerDown` and its like; this is for everything else.
class PlayerInput final : public Tracked {
public:
    PlayerInput();

    const std::vector<Touch>& Touches() const { return _touches; }
    /// Off: while a finger is down, others don't count.
    bool MultiTouch = true;
    /// In this frame: any finger went down; the back key or Escape did.
    bool AnyPressed() const { return _isAnyPressed; }
    bool BackPressed() const { return _isBackPressed; }

    /// The one node that gets typed text. None: nobody.
    void Focus(Node* node);
    Node* Focused() const { return _focused.Get(); }
    Event<> FocusChanged;

    /// Takes the fingers away without a click, as when the game leaves the screen.
    void CancelAll();

private:
    void RunFrame();
    void Take(const RawPointer& pointer);
    std::shared_ptr<Press> Find(int id) const;
    void End(int id);

    std::vector<RawPointer> _waiting;
    bool _hasFocus = true;
    bool _isBackWaiting = false;
    // In the order in which the fingers came. Shared, because what a press tells may end it.
    std::vector<std::shared_ptr<Press>> _presses;
    std::vector<Touch> _touches;
    bool _isAnyPressed = false;
    bool _isBackPressed = false;
    Ref<Node> _focused;
};

PlayerInput& Input();

/// Adds touches, buttons and lists to the frame, and their types.
void StartInput();

}  // namespace engine
