#include "gameplay/render/ArrowController.h"

#include "ui/kit/Curves.h"

#include <algorithm>
#include <cmath>

namespace gameplay {

namespace {

constexpr engine::Color blue{0.18f, 0.53f, 0.93f, 1};  // leaving and hinted arrows
constexpr engine::Color red{1, 0.23f, 0.18f, 1};       // mistakes

constexpr float segmentTime = 0.1f;   // in which a growing arrow passes one segment
constexpr float maxGrowTime = 0.45f;  // the player waits for it
constexpr float nudgeTime = 0.15f;

// A launched arrow speeds up for half a second to 60 units a second, and leaves 100 units behind its place.
constexpr float speedUpTime = 0.5f;
constexpr float fullSpeed = 60;
constexpr float speedUpWay = fullSpeed * speedUpTime / 2;
constexpr float launchWay = 100;

}  // namespace

engine::Color ArrowController::ColorOf(ArrowState state) {
    switch (state) {
    case ArrowState::Mistake:
        return red;
    case ArrowState::Solved:
    case ArrowState::Hint:
        return blue;
    default:
        return ArrowModel::DefaultColor;
    }
}

void ArrowController::SetColor(engine::Color color) {
    _model->Color = color;
    _model->IsDirty = true;
}
void ArrowController::SetDistance(float distance) {
    _model->Distance = distance;
    _model->IsDirty = true;
}
void ArrowController::SetLength(float length) {
    _model->Length = length;
    _model->IsDirty = true;
}
void ArrowController::SetHeadScale(float scale) {
    _model->HeadScale = scale;
    _model->IsDirty = true;
}

engine::Tween ArrowController::Blend(engine::Color from, engine::Color to, float seconds) {
    engine::Kill(_tint);
    _tint = engine::Value(*this, 0.0f, 1.0f, seconds, [this, from, to](float share) {
        SetColor(engine::Lerp(from, to, engine::Clamp01(share)));
    }).Tag(this);
    return _tint;
}

engine::Sequence ArrowController::PlayAppearAnimation() {
    SetHeadScale(0);
    SetLength(0);
    SetDistance(0);
    engine::Sequence sequence(*this);
    sequence.Tag(this).Call([this] { SetColor(ColorOf(_model->State)); });
    const auto grow = [this](float length) { SetLength(length); };
    const auto& corners = _model->Path.Corners();
    if (static_cast<float>(corners.size() - 1) * segmentTime > maxGrowTime) {
        sequence.Append(
            engine::Value(*this, 0.0f, _model->Path.Length(), maxGrowTime, grow).Ease(engine::Ease::Linear));
    } else {
        float length = 0;
        for (std::size_t i = 1; i < corners.size(); ++i) {
            const float next = length + (corners[i] - corners[i - 1]).Length();
            sequence.Append(engine::Value(*this, length, next, segmentTime, grow).Ease(engine::Ease::Linear));
            length = next;
        }
    }
    sequence.Append(engine::Value(*this, 0.0f, 1.0f, 0.15f, [this](float scale) {
        SetHeadScale(scale);
    }).Ease({0.42f, 1.5f, 0.67f, 1.08f}));
    return sequence;
}

engine::Sequence ArrowController::PlayArrowCollision(float distance) {
    const engine::Color color = ColorOf(_model->State);
    const auto move = [this](float way) { SetDistance(way); };
    engine::Sequence sequence(*this);
    // Tapped again it may still be on its way. The older bounce goes on unseen, since whoever waits for its
    // end shall hear of it.
    sequence.Tag(this)
        .Append(engine::Value(*this, _model->Distance, distance, nudgeTime, move).Ease(ui::DefaultCurve))
        .Append(engine::Value(*this, distance, 0.0f, nudgeTime, move).Ease({0.01f, 0.01f, 0.58f, 1}))
        .Insert(0, Blend(color, red, nudgeTime).Ease(ui::DefaultCurve));
    _bounce = sequence;
    return sequence;
}

void ArrowController::HighlightAsCollidedArrow() {
    Blend(ColorOf(_model->State), red, 0.15f).Loops(2, engine::Loop::Yoyo);
}

void ArrowController::LaunchArrow() {
    // A bounce moves it, too, and whoever waits for the bounce's end shall still hear of it. It leaves from
    // where it is.
    const float gone = std::max(0.0f, _model->Distance);
    engine::Kill(_bounce, engine::Finish::Complete);
    SetColor(blue);
    const float begun =
        gone <= speedUpWay ? std::sqrt(gone / fullSpeed) : speedUpTime + (gone - speedUpWay) / fullSpeed;
    const float end = speedUpTime + std::max(0.0f, (_model->Length + launchWay - speedUpWay) / fullSpeed);
    engine::Value(*this,
        begun,
        end,
        end - begun,
        [this](float t) {
            SetDistance(t <= speedUpTime ? fullSpeed * t * t : speedUpWay + fullSpeed * (t - speedUpTime));
        })
        .Ease(engine::Ease::Linear)
        .Tag(this);
    Blend(blue, ArrowModel::DefaultColor, 0.2f).Delay(0.1f);
}

void ArrowController::Hint() {
    Blend(ColorOf(_model->State), blue, 0.3f);
}

void ArrowController::Restore() {
    engine::KillTagged(this);
    SetState(ArrowState::Default);
    SetColor(ArrowModel::DefaultColor);
    SetDistance(0);
    SetLength(_model->Path.Length());
    SetHeadScale(1);
}

}  // namespace gameplay
