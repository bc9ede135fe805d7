#include "tournaments/ui/popups/HangingMedal.h"

#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"

#include <cmath>
#include <numbers>
#include <utility>

namespace tournaments {

namespace {

constexpr float OutOfSight = 190;  // units between the hidden medal and its place below

/// The medal's angle in degrees, this many seconds after it began to fall.
float Swing(float seconds) {
    constexpr float first = 16, fading = 1.7f, swingsInASecond = 0.95f;
    return first * std::exp(-fading * seconds) *
           std::cos(2 * std::numbers::pi_v<float> * swingsInASecond * seconds);
}

}  // namespace

void HangingMedal::Show(const WonMedal& won) {
    _medal->Show(won.Place, won.Medal);
    engine::Rect& rect = engine::RectOf(_medal->GetNode());
    _height = rect.Pos.Y;
    rect.Pos.Y += OutOfSight;
}

void HangingMedal::Fall(std::function<void()> onArrived) {
    constexpr float pause = 0.25f, fall = 0.5f, arrives = 0.3f, swing = 2.6f;
    engine::Rect& rect = engine::RectOf(_medal->GetNode());
    rect.Pos.Y = _height + OutOfSight;
    engine::Kill(_fall);
    engine::Kill(_swing);
    _fall = engine::Sequence(*this)
                .Append(engine::MoveY(rect, _height, fall).Ease(engine::Ease::OutBack, 1.6f))
                .CallAt(arrives, std::move(onArrived))
                .Delay(pause)
                .Unscaled();
    _swing = engine::Value(
        *this, 0.0f, swing, swing, [this](float seconds) { _medal->GetNode().Rotation = Swing(seconds); })
                 .Ease(engine::Ease::Linear)
                 .Delay(pause)
                 .Unscaled()
                 .OnComplete([this] { _medal->GetNode().Rotation = 0; });
}

}  // namespace tournaments
