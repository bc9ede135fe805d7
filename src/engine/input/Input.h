#pragma once

#include "engine/base/Event.h"
#include "engine/device/RawInput.h"
#include "engine/input/Press.h"

#include <memory>
#include <vector>

namespace engine {

/// A finger on the screen, or the pressed mouse. Places are pixels from the bottom left.
struct Touch {
    int Id = 0;
    Vec2 Position;
    Vec2 Movement;  // since the last frame
};

/// The player's input in this frame, for code that isn't a component. Components get pointer events by
/// implementing `PointerDown` and the like.
class PlayerInput final : public Tracked {
public:
    PlayerInput();

    const std::vector<Touch>& Touches() const { return _touches; }
    /// Whether several fingers may touch at once. If not, further fingers are ignored while one is down.
    bool MultiTouch = true;
    /// Whether a finger went down in this frame.
    bool AnyPressed() const { return _isAnyPressed; }
    /// Whether the back key or Escape was pressed in this frame.
    bool BackPressed() const { return _isBackPressed; }

    /// Sets the node that gets typed text, or none.
    void Focus(Node* node);
    Node* Focused() const { return _focused.Get(); }
    Event<> FocusChanged;

    /// Remembers a click on a button. Many people tap everything twice. The second tap isn't meant for what the
    /// first one has opened or uncovered under the finger, so it only clicks the same button.
    void SetClicked(Node& button, Vec2 position);
    bool IsStray(const Node* button, Vec2 position) const;

    /// Ends all touches without a click, for example when the player leaves the game.
    void CancelAll();

private:
    void RunFrame();
    void Take(const RawPointer& pointer);
    std::shared_ptr<Press> Find(int id) const;
    void End(int id);

    std::vector<RawPointer> _waiting;
    bool _hasFocus = true;
    bool _isBackWaiting = false;
    // The current presses, in the order in which they began. They are shared, because a press may end while
    // one of its own callbacks runs.
    std::vector<std::shared_ptr<Press>> _presses;
    std::vector<Touch> _touches;
    bool _isAnyPressed = false;
    bool _isBackPressed = false;
    Ref<Node> _focused;
    Ref<Node> _clicked;
    Vec2 _clickedAt;
    double _clickTime = -1;
};

PlayerInput& Input();

/// Adds touches, buttons and lists to the frame, and their types to the registry.
void StartInput();

}  // namespace engine
