#pragma once

#include "engine/base/Math.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Node;

/// Plays the game in tests and scripts, on a clock that moves only by these functions. Raises the same events
/// as a window, and runs as many frames as real fingers would need. Places are units from the lower left
/// corner of the screen.
class Player {
public:
    /// Runs one frame of this length. It is drawn only after `DrawFrames`.
    void Step(double seconds = 1.0 / 60);
    /// Draws all frames from now on, as a window does, until the app ends. This takes much longer.
    static void DrawFrames();
    /// Saves small pictures to this folder from now on, two for each second.
    static void Film(std::string folder);
    /// Runs frames of a sixtieth of a second, and a shorter one at the end, until the time is over.
    void Run(double seconds);

    void Tap(Vec2 at);
    /// Taps the middle of a node, even if something covers it.
    void Tap(const Node& node);
    void Tap(std::string_view path);  // throws if no such node is shown
    void Press(Vec2 at, int finger = 1);
    void Move(Vec2 to, int finger = 1);
    void Release(Vec2 at, int finger = 1);
    /// Moves a finger at even speed and lifts it without stopping.
    void Drag(Vec2 from, Vec2 to, double seconds = 0.2);
    /// Moves two fingers, which begin and end at these distances from each other.
    void Pinch(Vec2 center, float from, float to, double seconds = 0.3);
    void Wheel(Vec2 at, float steps);
    void Key(int code);  // one of SDL's constants
    void Back();
    void Type(const std::string& text);
    /// Sends the game to the background for some seconds. No frames run then.
    void Background(double seconds);
};

/// Finds the first active node with this path, which may begin anywhere in the tree: "win/title". "segment#2"
/// is the second node called "segment".
Node* FindShown(std::string_view path);
std::vector<Node*> FindAllShown(std::string_view path);
/// The middle of a node's rectangle on the screen, in units.
Vec2 MiddleOf(const Node& node);

}  // namespace engine
