#include "gameplay/render/ArrowController.h"

#include "ui/kit/Curves.h"
#include "ui/themes/ThemeManager.h"

#include <algorithm>
#include <cmath>

namespace gameplay {

namespace {

constexpr float SegmentTime = 0.15f;  // seconds in which a growing arrow passes one segment
constexpr float MaxGrowTime = 1;      // the most seconds that an arrow grows
constexpr float NudgeTime = 0.15f;

// A released arrow speeds up for half a second to 60 units a second, and stops when it is 100 units away.
constexpr float SpeedUpTime = 0.5f;
constexpr float FullSpeed = 60;
constexpr float SpeedUpWay = FullSpeed * SpeedUpTime / 2;
constexpr float LaunchWay = 100;

}  // namespace

engine::Color ArrowController::ColorOf(ArrowState state) {
    const engine::ColorKey key = state == ArrowState::Default   ? "arrow"_color
                                 : state == ArrowState::Mistake ? "arrow-mistake"_color
                                                                : "arrow-leaving"_color;
    return ui::Themes().GetColor(key).value_or(engine::Color::Clear());
}

template <class T>
void ArrowController::Set(T& part, T value) {
    part = value;
    _model->IsDirty = true;
}

void ArrowController::Paint(ArrowState state) {
    if (_model->Color.A <= 0) return;  // the arrow hasn't appeared yet
    engine::Kill(_tint);
    Set(_model->Color, ColorOf(state));
}

engine::Tween ArrowController::Blend(engine::Color from, engine::Color to, float seconds) {
    engine::Kill(_tint);
    _tint = engine::Value(*this, 0.0f, 1.0f, seconds, [this, from, to](float share) {
        Set(_model->Color, engine::Lerp(from, to, engine::Clamp01(share)));
    }).Tag(this);
    return _tint;
}

engine::Sequence ArrowController::PlayAppearAnimation(ArrowState state) {
    Set(_model->HeadScale, 0.0f);
    Set(_model->Length, 0.0f);
    Set(_model->Distance, 0.0f);
    engine::Sequence sequence(*this);
    sequence.Tag(this).Call([this, state] { Set(_model->Color, ColorOf(state)); });
    const auto grow = [this](float length) { Set(_model->Length, length); };
    const auto& corners = _model->Path.Corners();
    if (static_cast<float>(corners.size() - 1) * SegmentTime > MaxGrowTime) {
        sequence.Append(
            engine::Value(*this, 0.0f, _model->Path.Length(), MaxGrowTime, grow).Ease(engine::Ease::Linear));
    } else {
        float length = 0;
        for (std::size_t i = 1; i < corners.size(); ++i) {
            const float next = length + (corners[i] - corners[i - 1]).Length();
            sequence.Append(engine::Value(*this, length, next, SegmentTime, grow).Ease(engine::Ease::Linear));
            length = next;
        }
    }
    sequence.Append(engine::Value(*this, 0.0f, 1.0f, 0.15f, [this](float scale) {
        Set(_model->HeadScale, scale);
    }).Ease({0.42f, 1.5f, 0.67f, 1.08f}));
    return sequence;
}

engine::Sequence ArrowController::PlayArrowCollision(float distance) {
    Paint(ArrowState::Mistake);
    const auto move = [this](float way) { Set(_model->Distance, way); };
    engine::Sequence sequence(*this);
    // An arrow that is tapped again may still be bouncing. The older bounce goes on without being seen,
    // because other code waits for its end.
    sequence.Tag(this)
        .Append(engine::Value(*this, _model->Distance, distance, NudgeTime, move).Ease(ui::DefaultCurve))
        .Append(engine::Value(*this, distance, 0.0f, NudgeTime, move).Ease({0.01f, 0.01f, 0.58f, 1}));
    _bounce = sequence;
    return sequence;
}

void ArrowController::HighlightAsCollidedArrow(ArrowState state) {
    Blend(ColorOf(state), ColorOf(ArrowState::Mistake), 0.15f).Loops(2, engine::Loop::Yoyo);
}

void ArrowController::LaunchArrow() {
    // A bounce may still move the arrow, and other code waits for its end. So the bounce is completed at
    // once, and the arrow leaves from its present place.
    const float gone = std::max(0.0f, _model->Distance);
    engine::Kill(_bounce, engine::Finish::Complete);
    Paint(ArrowState::Solved);
    const float begun =
        gone <= SpeedUpWay ? std::sqrt(gone / FullSpeed) : SpeedUpTime + (gone - SpeedUpWay) / FullSpeed;
    const float end = SpeedUpTime + std::max(0.0f, (_model->Length + LaunchWay - SpeedUpWay) / FullSpeed);
    engine::Value(*this,
        begun,
        end,
        end - begun,
        [this](float t) {
            Set(_model->Distance,
                t <= SpeedUpTime ? FullSpeed * t * t : SpeedUpWay + FullSpeed * (t - SpeedUpTime));
        })
        .Ease(engine::Ease::Linear)
        .Tag(this);
    Blend(_model->Color, ColorOf(ArrowState::Default), 0.2f).Delay(0.1f);
}

void ArrowController::Restore() {
    engine::KillTagged(this);
    Set(_model->Color, ColorOf(ArrowState::Default));
    Set(_model->Distance, 0.0f);
    Set(_model->Length, _model->Path.Length());
    Set(_model->HeadScale, 1.0f);
}

}  // namespace gameplay
