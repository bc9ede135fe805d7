#include "engine/tween/Motion.h"

#include "engine/base/Guarded.h"

#include <cmath>

namespace engine {

double Motion::Total() const {
    return IsEndless() ? Never : Delay + Length * Loops;
}

Motion::Place Motion::PlaceAt(double time) const {
    // Downloaded templates may ask for any time. The turns of an endless motion are run one by one, and
    // millions of them in a frame would stop the game.
    constexpr double shortestTurn = 0.001;
    const double moving = std::max(0.0, time - Delay);
    if (Length <= (IsEndless() ? shortestTurn : 0)) return {IsEndless() ? 0 : Loops - 1, 0};
    if (!IsEndless() && moving >= Length * Loops - Hair) return {Loops - 1, Length};
    const double pass = std::floor((moving + Hair) / Length);
    if (pass == 0) return {0, moving};  // also if the length is infinite
    return {static_cast<int>(pass), std::clamp(moving - pass * Length, 0.0, Length)};
}

bool Motion::IsCut() const {
    for (const Motion* motion = this; motion; motion = motion->Parent) {
        if (motion->_isStopped) return true;
    }
    return false;
}

bool Motion::IsInLoop() const {
    for (const Motion* motion = Parent; motion; motion = motion->Parent) {
        if (motion->Loops != 1) return true;
    }
    return false;
}

void Motion::Run(std::function<void()>& function) {
    if (!function) return;
    // The callback of a tween may set another callback in its own place while it runs.
    std::function<void()> running = std::exchange(function, nullptr);
    Guarded("tween", running);
    if (!function) function = std::move(running);
}

void Motion::RunLast() {
    Run(OnKill);
    OnComplete = OnKill = nullptr;
}

void Motion::Seek(double time, Way way) {
    if (_isStopped) return;
    _time = time;
    if (time < Delay - Hair) {
        if (_hasBegun) Rewind();
        return;
    }
    if (!_hasBegun) {
        if (way == Way::Near) return;
        _hasBegun = true;
        Begin();
    }
    MoveTo(PlaceAt(time), way);
}

double Motion::RestsFor() const {
    if (_isStopped) return Total() - _time;  // a stopped motion does nothing until its time is over
    if (!_hasBegun) return Delay - _time;
    return RestInPass();
}

void Motion::Arrive() {
    if (_isOver) return;
    if (IsInLoop()) return Run(OnComplete);
    _isOver = true;
    EndParts();
    if (!Parent) _isStopped = true;
    Run(OnComplete);
    RunLast();
}

void Motion::EndParts() {
    for (const auto& part : Parts()) {
        if (part->_isOver) continue;
        part->_isOver = true;
        part->EndParts();
        part->RunLast();
    }
}

void Motion::Kill(Finish how) {
    if (_isOver) return;
    const auto hold = shared_from_this();
    _isOver = true;
    const bool isCompleted = how == Finish::Complete && !IsEndless();
    if (isCompleted) Seek(Total(), Way::Complete);
    _isStopped = true;
    for (const auto& part : Parts()) part->Kill(Finish::None);
    if (isCompleted) Run(OnComplete);
    RunLast();
}

void ValueMotion::Begin() {
    if (!HasStart && Target.Read) Guarded("tween", [this] { Start = Target.Read(); });
    for (std::size_t i = 0; IsRelative && i < End.Parts.size(); ++i) End.Parts[i] += Start.Parts[i];
    if (Target.IsShortestTurn && !IsRelative) {
        // If an angle takes the shorter way, its start is changed and not its end. So the end gets exactly
        // the value that was asked for.
        const double written = End.Parts[0] - Start.Parts[0];
        const double shortest = std::remainder(written, 360.0);
        Start.Parts[0] =
            End.Parts[0] - (std::abs(shortest) == 180 ? std::copysign(180.0, written) : shortest);
    }
}

void ValueMotion::Rewind() {
    _writtenAt.reset();
    if (HasBegun()) Write(Start);
}

void ValueMotion::MoveTo(Place place, Way) {
    if (std::exchange(_writtenAt, Time()) == Time()) return;
    double share = Length > 0 ? place.Time / Length : 1;
    if (IsBackward(place.Pass)) share = 1 - share;
    const double eased = share >= 1 ? 1 : static_cast<double>(Ease(static_cast<float>(share)));
    const double way = eased + (LoopKind == Loop::Add ? place.Pass : 0);
    if (way == 1) return Write(End);
    TweenValue value;
    for (std::size_t i = 0; i < value.Parts.size(); ++i) {
        value.Parts[i] = Start.Parts[i] + (End.Parts[i] - Start.Parts[i]) * way;
    }
    Write(value);
}

double ValueMotion::RestInPass() const {
    return Target.Write ? 0 : Total() - Time();  // a tween made by `After` has no value to change
}

void ValueMotion::Write(const TweenValue& value) {
    if (Target.Write && !IsStopped()) Guarded("tween", [&] { Target.Write(value); });
}

}  // namespace engine
