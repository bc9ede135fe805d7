#include "events/postcard/cards/CardAnimation.h"

#include "engine/layout/Rect.h"
#include "engine/tween/Targets.h"

namespace events::postcard {

void CardAnimation::Movement::Fields(engine::Visitor& visit) {
    VISIT(Part, By, Turn, Seconds);
}

void CardAnimation::Fields(engine::Visitor& visit) {
    VISIT(_moves);
}

void CardAnimation::SetIsRunning(bool isRunning) {
    if (isRunning && _swings.empty()) Begin();
    for (engine::Tween& swing : _swings) {
        if (isRunning) {
            swing.Play();
        } else {
            swing.Pause();
        }
    }
}

/// Starts the movements of all parts of the card's picture. To be called only once, because each part moves
/// to or from the place that it has at the start.
void CardAnimation::Begin() {
    const auto swing = [this](auto tween) {
        _swings.push_back(tween.Ease(engine::Ease::InOutSine).Loops(-1, engine::Loop::Yoyo));
    };
    for (const Movement& move : _moves) {
        engine::Node* part = GetNode().Find(move.Part);
        if (!part) continue;
        engine::Rect& rect = engine::RectOf(*part);
        if (move.By != engine::Vec2()) swing(engine::Move(rect, rect.Pos + move.By, move.Seconds));
        if (move.Turn != 0) swing(engine::Rotate(*part, part->Rotation + move.Turn, move.Seconds));
    }
}

}  // namespace events::postcard
