#include "ui/kit/ProgressBars.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/run/Frame.h"

#include <algorithm>

namespace ui {

void RoundedProgressBar::Fields(engine::Visitor& visit) {
    VISIT(_progress, _progressImage, _dynamic, _value);
}

void RoundedProgressBar::SetProgress(float progress) {
    SetProgressValue(progress);
    SetTextValue(engine::Format("{0}%", static_cast<int>(progress * 100)));
}

void RoundedProgressBar::SetProgressValue(float progress) {
    _progress = progress;
    _progressImage->SetFill(progress);
    _dynamic->Rotation = -360 * progress;
}

void RoundedProgressBar::SetUnfinished(float progress) {
    constexpr float most = 0.975f;
    SetProgressValue(std::min(progress, most));
}

void RoundedProgressBar::SetTextValue(const std::string& text) {
    _value->SetText(text);
}

void ProgressBarAnimation::Fields(engine::Visitor& visit) {
    VISIT(_target);
}

void ProgressBarAnimation::Play(int totalSeconds, int startSeconds) {
    _totalSeconds = totalSeconds;
    _isPlaying = true;
    UpdateCurrentValue(startSeconds);
}

void ProgressBarAnimation::UpdateCurrentValue(int currentSeconds) {
    _seconds = currentSeconds;
    _target->SetTextValue(engine::Format("{0}", currentSeconds));
    _target->SetProgressValue(static_cast<float>(_seconds / std::max(1, _totalSeconds)));
}

void ProgressBarAnimation::UpdateMaximumValue(int totalSeconds) {
    _totalSeconds = std::max(_totalSeconds, totalSeconds);
}

double ProgressBarAnimation::RestsFor() const {
    return _isPlaying ? 0 : engine::Forever;
}

void ProgressBarAnimation::OnFrame(float) {
    if (!_isPlaying) return;
    const int before = static_cast<int>(_seconds);
    _seconds = std::min<double>(_seconds + engine::Clock().UnscaledDt, _totalSeconds);
    _target->SetProgressValue(static_cast<float>(_seconds / std::max(1, _totalSeconds)));
    if (_seconds >= _totalSeconds) _isPlaying = false;
    for (int now = before + 1; now <= static_cast<int>(_seconds); ++now) {
        _target->SetTextValue(engine::Format("{0}", now));
        if (OnCurrentSeconds) OnCurrentSeconds(now);
    }
}

}  // namespace ui
