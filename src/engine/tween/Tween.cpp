#include "engine/tween/Tween.h"

#include "engine/base/Clock.h"
#include "engine/tween/Motion.h"
#include "engine/tween/TweenRunner.h"

#include <algorithm>
#include <stdexcept>

namespace engine {

namespace {

std::shared_ptr<ValueMotion> UnstartedValue(const TweenHandle& tween) {
    const auto motion = TweenRunner::FindUnstarted(tween);
    const auto value = std::dynamic_pointer_cast<ValueMotion>(motion);
    if (motion && !value) throw std::logic_error("a sequence has no value of its own");
    return value;
}

}  // namespace

// ---- Handles -----------------------------------------------------------------------------------------

bool TweenHandle::Active() const {
    const auto motion = _motion.lock();
    return motion && motion->IsActive();
}

bool TweenHandle::Playing() const {
    const auto motion = _motion.lock();
    if (!motion || !motion->IsActive()) return false;
    const Motion* outermost = motion.get();
    while (outermost->Parent) outermost = outermost->Parent;
    return outermost->IsActive() && !outermost->IsPaused;
}

void TweenHandle::Pause() {
    if (const auto motion = _motion.lock()) motion->IsPaused = true;
}

void TweenHandle::Play() {
    const auto motion = _motion.lock();
    if (!motion || !motion->IsPaused) return;
    motion->IsPaused = false;
    motion->LastClock = TweenRunner::ClockOf(*motion);
}

float TweenHandle::Duration() const {
    const auto motion = _motion.lock();
    return motion ? static_cast<float>(motion->Length) : 0;
}

void TweenHandle::SetEase(const Curve& curve) {
    if (const auto motion = TweenRunner::FindUnstarted(*this)) motion->Ease = curve;
}
void TweenHandle::SetDelay(float seconds) {
    if (const auto motion = TweenRunner::FindUnstarted(*this)) motion->Delay = std::max(0.0f, seconds);
}
void TweenHandle::SetLoops(int count, Loop kind) {
    const auto motion = TweenRunner::FindUnstarted(*this);
    if (!motion) return;
    if (kind == Loop::Add && !std::dynamic_pointer_cast<ValueMotion>(motion)) {
        throw std::logic_error("only single tweens can add up");
    }
    motion->Loops = count < 0 ? -1 : std::max(1, count);
    motion->LoopKind = kind;
}
void TweenHandle::SetUnscaled() {
    const auto motion = TweenRunner::FindUnstarted(*this);
    if (!motion) return;
    motion->IsUnscaled = true;
    motion->LastClock = Clock().UnscaledTime;
}
void TweenHandle::SetTag(const void* tag) {
    if (const auto motion = _motion.lock()) motion->Tag = tag;
}
void TweenHandle::SetOnComplete(std::function<void()> function) {
    if (const auto motion = _motion.lock()) motion->OnComplete = std::move(function);
}
void TweenHandle::SetOnKill(std::function<void()> function) {
    if (const auto motion = _motion.lock()) motion->OnKill = std::move(function);
}

Tween& Tween::From(const TweenValue& value) {
    FromAtStart(value);
    if (const auto motion = UnstartedValue(*this)) motion->Target.Write(value);
    return *this;
}
Tween& Tween::FromAtStart(const TweenValue& value) {
    if (const auto motion = UnstartedValue(*this)) {
        motion->Start = value;
        motion->HasStart = true;
    }
    return *this;
}
Tween& Tween::Relative() {
    if (const auto motion = UnstartedValue(*this)) motion->IsRelative = true;
    return *this;
}

// ---- Making and ending them ----------------------------------------------------------------------------

Tween MakeTween(const Tracked& owner,
    const std::type_info& ownerType,
    TweenTarget target,
    const TweenValue& end,
    float seconds) {
    const auto motion = std::make_shared<ValueMotion>();
    motion->Target = std::move(target);
    motion->End = end;
    motion->Length = std::max(0.0f, seconds);
    motion->Ease = Ease::OutQuad;
    Tweens().Add(motion, owner, ownerType);
    return TweenRunner::HandleOf(motion);
}

Tween After(const Tracked& owner, float seconds, std::function<void()> function) {
    return MakeTween(owner, typeid(owner), {}, 0, seconds).OnComplete(std::move(function));
}

void Kill(const TweenHandle& tween, Finish how) {
    if (const auto motion = TweenRunner::Find(tween)) Tweens().Kill(*motion, how);
}

void KillTagged(const void* tag, Finish how) {
    Tweens().KillTagged(tag, how);
}

}  // namespace engine
