#pragma once

#include "engine/tween/Tween.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace engine {

class CanvasGroup;
class Graphic;
class Material;
class Node;
class Rect;
class ScrollView;

// A tween made here begins at the value that its target has when the tween starts. It ends with its target.

// ---- Places: a rectangle's `Pos`, or a node's place in the world. What a `Row`, `Column` or `Grid` places
// stays there: move a node inside it.
Tween Move(Rect& rect, Vec2 to, float seconds);
Tween MoveX(Rect& rect, float to, float seconds);
Tween MoveY(Rect& rect, float to, float seconds);
Tween MoveWorld(Node& node, Vec2 to, float seconds);

enum class Space { Local, World };
/// Moves a node along Bezier curves. With a linear ease, the speed is even. Each curve has three points: its
/// end, then its two control points.
Tween MoveAlong(Node& node, const std::vector<Vec2>& points, float seconds, Space space = Space::Local);
/// Moves a node from side to side, less and less, until it is back at its place.
Tween Shake(Node& node, float seconds, float strength = 10, int swings = 5);

/// Scrolls to a place: 0 is the lower end, 1 the top.
Tween ScrollY(ScrollView& view, float to, float seconds);
/// The place to scroll to so that a part of the content is in the middle of the view, or as near to it as the
/// ends allow. If all content fits, it is the present place.
float GetVerticalNormalizedPositionOnElement(const ScrollView& view, const Rect& element);

// ---- Sizes and turns
Tween Resize(Rect& rect, Vec2 sizeDelta, float seconds);
Tween Scale(Node& node, float to, float seconds);  // the same scale for x and y
Tween Scale(Node& node, Vec2 to, float seconds);
Tween ScaleX(Node& node, float to, float seconds);
Tween ScaleY(Node& node, float to, float seconds);
Tween Rotate(Node& node, float degrees, float seconds, Turn turn = Turn::Shortest);

// ---- Looks
Tween Fade(CanvasGroup& group, float alpha, float seconds);
Tween Fade(Graphic& graphic, float alpha, float seconds);
Tween Recolor(Graphic& graphic, Color to, float seconds);

/// Changes a color in a material. The owner should be the object that uses the material.
Tween Recolor(
    const Tracked& owner, std::shared_ptr<Material> material, std::string name, Color to, float seconds);

/// Counts from one whole number to another, and calls a function with the numbers on the way.
template <class F>
Tween Count(const Tracked& owner, std::int64_t from, std::int64_t to, float seconds, F function) {
    return MakeTween(owner,
        typeid(owner),
        {nullptr,
            [function = std::move(function)](
                const TweenValue& v) mutable { function(std::llround(v.Parts[0])); }},
        to,
        seconds)
        .FromAtStart(from);
}

}  // namespace engine
