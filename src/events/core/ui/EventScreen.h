#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "core/runtime/Deadline.h"
#include "core/runtime/FeatureScope.h"
#include "engine/layout/Rect.h"
#include "ui/kit/Countdown.h"
#include "ui/kit/QuellAnimatedButton.h"
#include "ui/windows/AbstractWindowViewController.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace events {

/// What an event's screen gets when it opens. EventVisit makes it.
struct EventScreenData {
    std::shared_ptr<const core::FeatureContent> Content;  // texts, colors, sounds
    std::optional<engine::Date> End;  // when the event ends, on the player's clock; none: no countdown
    bool WithFade = true;
    bool IsFirstVisit = false;  // no event of this kind was ever opened, so the tutorial opens by itself

    // ---- Called by the screen. `Back` closes it.
    std::function<bool(bool isAsked)> ShowTutorial;  // returns false if it couldn't be opened
    std::function<void()> Back;
    std::function<void()> Closed;
};

/// What the screens of all events have: a title, the time that is left, buttons for back and help, and a
/// button for the next level.
class EventScreen : public ui::AbstractWindowViewController {
public:
    void Fields(engine::Visitor& visit);

    void SetEnd(engine::Date end);

protected:
    /// `click` is the sound of the screen's buttons.
    explicit EventScreen(std::string click) : _click(std::move(click)) {}

    void OnInit() override;
    void OnUnload() override;
    void OnEscape() override { GoBack(); }

    /// Uses the event's texts, colors and sounds, and shows the time that is left. Must be called first when
    /// the screen opens.
    void Enter(EventScreenData event);
    const EventScreenData& Event() const { return _event; }

    void Click();
    void GoBack();
    /// Opens the tutorial without a tap of the player.
    bool ShowTutorial() { return _event.ShowTutorial(false); }

    engine::Ref<core::LocalizedSdfTextField> _title;
    engine::Ref<engine::Rect> _time;
    engine::Ref<ui::QuellAnimatedButton> _info, _play;

private:
    const std::string _click;
    EventScreenData _event;
    core::Deadline _end;
    engine::Ref<ui::Countdown> _countdown;
    engine::Ref<ui::QuellAnimatedButton> _back;
};

}  // namespace events
