#include "engine/input/ScrollMotion.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

constexpr float SpringRate = 20;    // the strength of the spring that brings content back
constexpr float PullShare = 0.55f;  // content just beyond an end moves by this share of the finger's way
constexpr float SlowestSpeed = 1;   // units a second; slower movement can't be seen
constexpr float NearEnough = 0.1f;  // units from an end, where the spring stops

}  // namespace

/// How fast gliding content loses its speed. Never 0, or it would glide forever.
float ScrollMotion::Loss() const {
    return -std::log(std::clamp(KeptPerSecond, 0.001f, 0.999f));
}

/// The seconds until gliding content has moved by `distance`. More than `seconds` if it takes longer or never
/// gets there.
float ScrollMotion::TimeToGlide(float distance, float seconds) const {
    const float share = distance * Loss() / Velocity;
    return share < 1 ? -std::log(1 - share) / Loss() : seconds + 1;
}

float ScrollMotion::End() const {
    return std::clamp(At, Low, std::max(Low, High));
}

void ScrollMotion::Glide(float seconds) {
    const float kept = std::exp(-Loss() * seconds);
    At += Velocity * (1 - kept) / Loss();
    Velocity *= kept;
    if (std::abs(Velocity) < SlowestSpeed) Velocity = 0;
}

void ScrollMotion::Spring(float seconds) {
    const float end = End();
    const float x = At - end;
    const float pull = Velocity + SpringRate * x;
    const float fade = std::exp(-SpringRate * seconds);
    At = end + (x + pull * seconds) * fade;
    Velocity = (Velocity - SpringRate * pull * seconds) * fade;
    if (std::abs(Velocity) < SlowestSpeed && std::abs(At - end) < NearEnough) {
        At = end;
        Velocity = 0;
    }
}

void ScrollMotion::CoastElastic(float seconds) {
    // In one long step, content may leave its range and come back into it.
    for (int part = 0; part < 4 && seconds > 0; ++part) {
        const float x = Overrun();
        const bool leaves = (Velocity < 0 && At <= Low) || (Velocity > 0 && At >= High);
        if (x == 0 && !leaves) {
            if (Velocity == 0) return;
            const float edge = Velocity > 0 ? High : Low;
            const float arrival = TimeToGlide(edge - At, seconds);
            Glide(std::min(arrival, seconds));
            if (arrival <= seconds) At = edge;
            seconds -= arrival;
        } else {
            // A spring that pulls back fast may move the content past the end. The content then glides on.
            const float pull = Velocity + SpringRate * x;
            const float back = x != 0 && -x / pull > 0 ? -x / pull : seconds + 1;
            const float end = End();
            Spring(std::min(back, seconds));
            if (back <= seconds) At = end;
            seconds -= back;
        }
    }
}

void ScrollMotion::CoastClamped(float seconds) {
    Glide(seconds);
    if (Overrun() == 0) return;
    At = End();
    Velocity = 0;
}

float ScrollMotion::Pulled(float wanted, float view) const {
    ScrollMotion there = *this;
    there.At = wanted;
    const float x = there.Overrun();
    const float shown = view * (1 - 1 / (PullShare * std::abs(x) / view + 1));
    return there.End() + std::copysign(shown, x);
}

float ScrollMotion::Unpulled(float shown, float view) const {
    ScrollMotion there = *this;
    there.At = shown;
    const float x = there.Overrun();
    // A finger never pulls content further than a whole view beyond its end, but code may have put it there.
    const float share = std::min(std::abs(x) / view, 0.99f);
    return there.End() + std::copysign(view * (1 / (1 - share) - 1) / PullShare, x);
}

}  // namespace engine
