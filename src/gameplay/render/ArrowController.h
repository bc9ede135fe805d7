#pragma once

#include "engine/tween/Sequence.h"
#include "gameplay/records/LevelData.h"
#include "gameplay/render/ArrowModel.h"

#include <memory>

namespace gameplay {

/// How an arrow of the board moves and changes its color.
class ArrowController final : public engine::Tracked {
public:
    explicit ArrowController(std::shared_ptr<ArrowModel> model) : _model(std::move(model)) {}

    static engine::Color ColorOf(ArrowState state);
    /// In the theme's color for that state, at once.
    void Paint(ArrowState state);
    /// It has grown to its full length. Its head may still be popping up.
    bool Stands() const { return _model->Color.A > 0 && _model->Length >= _model->Path.Length(); }

    /// Grows from its tail; the head pops up at the end.
    engine::Sequence PlayAppearAnimation(ArrowState state);
    /// Forward by that way, and back.
    engine::Sequence PlayArrowCollision(float distance);
    /// The red flash of an arrow that is in the way.
    void HighlightAsCollidedArrow(ArrowState state);
    /// Slides off along its own path, faster and faster, until it is far outside the board.
    void LaunchArrow();
    void Hint();
    /// Back at rest in its full shape, whatever it was doing.
    void Restore();

private:
    template <class T>
    void Set(T& part, T value);  // of the model
    /// Takes the place of any change of color that is still going on.
    engine::Tween Blend(engine::Color from, engine::Color to, float seconds);

    std::shared_ptr<ArrowModel> _model;
    engine::Tween _bounce, _tint;
};

}  // namespace gameplay
