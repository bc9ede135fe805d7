#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/draw/Image.h"

#include <functional>
#include <string>

namespace ui {

/// A ring that fills clockwise, with round ends and a text in the middle. Its template is kit/progress_ring.
class RoundedProgressBar final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Sets the ring's value (0..1), and shows it as a percentage.
    void SetProgress(float progress);
    void SetProgressValue(float progress);  // changes the ring without the text
    /// Sets the ring's value for something that isn't finished yet. Even with 1 the ring keeps a small gap.
    void SetUnfinished(float progress);
    void SetTextValue(const std::string& text);

    void OnCreate() override { SetProgress(_progress); }

private:
    float _progress = 0;
    engine::Ref<engine::Image> _progressImage;
    // The node that contains the round end of the ring's filled part. It turns with the ring's value.
    engine::Ref<engine::Node> _dynamic;
    engine::Ref<core::LocalizedSdfTextField> _value;
};

/// Counts seconds on a ring, also while the game's time stands still. The counting pauses while this
/// component is switched off.
class ProgressBarAnimation final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void SetTarget(RoundedProgressBar& target) { _target = target; }
    void Play(int totalSeconds, int startSeconds = 0);
    void Stop() { _isPlaying = false; }
    bool IsPlay() const { return _isPlaying; }
    void UpdateCurrentValue(int currentSeconds);
    void UpdateMaximumValue(int totalSeconds);  // the maximum can only grow
    std::function<void(int)> OnCurrentSeconds;

    void OnFrame(float) override;
    double RestsFor() const override;

private:
    engine::Ref<RoundedProgressBar> _target;
    int _totalSeconds = 0;
    double _seconds = 0;
    bool _isPlaying = false;
};

}  // namespace ui
