#pragma once

#include "engine/tween/Sequence.h"
#include "gameplay/records/LevelData.h"
#include "gameplay/render/ArrowModel.h"

#include <memory>

namespace gameplay {

/// Moves and colors one arrow of the board.
class ArrowController final : public engine::Tracked {
public:
    explicit ArrowController(std::shared_ptr<ArrowModel> model) : _model(std::move(model)) {}

    static engine::Color ColorOf(ArrowState state);
    /// Gives the arrow the theme's color for this state, without a fade.
    void Paint(ArrowState state);

    /// The arrow grows from its tail; the head appears at the end.
    engine::Sequence PlayAppearAnimation(ArrowState state);
    /// The bounce of a blocked arrow: it moves forward by this distance, and back.
    engine::Sequence PlayArrowCollision(float distance);
    /// The red flash of an arrow that is in the way.
    void HighlightAsCollidedArrow(ArrowState state);
    /// The arrow slides away along its own path, faster and faster, until it is far outside the board.
    void LaunchArrow();
    /// Ends all animations: the arrow is at rest in its full shape.
    void Restore();

private:
    template <class T>
    void Set(T& part, T value);  // changes a value of the arrow, which is then drawn again
    /// Fades the arrow from one color to another. An earlier fade ends.
    engine::Tween Blend(engine::Color from, engine::Color to, float seconds);

    std::shared_ptr<ArrowModel> _model;
    engine::Tween _bounce, _tint;
};

}  // namespace gameplay
