#pragma once

#include "engine/base/Math.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Node;

/// A player's hands on a clock that only moves when told: tests and scripts play with them. They raise the
/// same events as a window does, and let frames go by as fingers need them.
/// Points are units from the screen's lower left corner.
class Player {
public:
    /// One frame of that length. It isn't drawn.
    void Step(double seconds = 1.0 / 60);
    /// Frames of a sixtieth, and a shorter one at the end, until so many seconds have gone by.
    void Run(double seconds);

    void Tap(Vec2 at);
    /// In the middle, whatever lies there. Throws when no such node is shown.
    void Tap(const Node& node);
    void Tap(std::string_view path);
    void Press(Vec2 at, int finger = 1);
    void Move(Vec2 to, int finger = 1);
    void Release(Vec2 at, int finger = 1);
    /// At even speed, and let go in motion.
    void Drag(Vec2 from, Vec2 to, double seconds = 0.2);
    /// Two fingers side by side that go from one distance to another.
    void Pinch(Vec2 center, float from, float to, double seconds = 0.3);
    void Wheel(Vec2 at, float steps);
    void Key(int code);  // as SDL names them
    void Back();
    void Type(const std::string& text);
    /// Leaves the game for so long, while no frames run.
    void Background(double seconds);
};

/// The first node that is active and has that path from any place in the tree: "win/title". Of equal ones
/// "segment#2" is the second.
Node* FindShown(std::string_view path);
std::vector<Node*> FindAllShown(std::string_view path);
/// Where the middle of a rectangle is seen, in units.
Vec2 MiddleOf(const Node& node);

}  // namespace engine
