#include "engine/sound/Voice.h"

#include "engine/sound/Mixer.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace engine {

void Voice::Fields(Visitor& visit) {
    VISIT(Clip, Loop, Pitch, Volume, Mute);
}

void Voice::Play(float delay) {
    Stop();
    if (!Clip || !Effective()) return;
    _playing = Clip;
    _place = -std::max(0.0f, delay);
    Mixer().Start(*this);
}

void Voice::Stop() {
    if (!_playing) return;
    _playing = nullptr;
    Mixer().End(*this);
}

float Voice::Position() const {
    return _playing ? static_cast<float>(std::max(0.0, _place)) : 0;
}

double Voice::SecondsLeft() const {
    if (Loop) return std::numeric_limits<double>::infinity();
    const double left = _playing->Seconds() - std::max(0.0, _place);
    return std::max(0.0, -_place) + left / static_cast<double>(Pitch);
}

void Voice::Advance(double seconds, double earliest) {
    const double waited = std::min(seconds, std::max(0.0, -_place));
    _place += waited + (seconds - waited) * static_cast<double>(Pitch);
    if (earliest > 0) _place = std::max(_place, earliest);
    const double length = _playing->Seconds();
    constexpr double hair = 5e-7;  // the largest rounding error in sums of frame times
    if (Loop) {
        if (_place >= length) _place = std::fmod(_place, length);
    } else if (_place >= length - hair) {
        // A clip that is over stays in the mix: its last samples may still be on their way to the device.
        _playing = nullptr;
    }
}

}  // namespace engine
