#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "core/runtime/Deadline.h"
#include "core/runtime/FeatureScope.h"
#include "engine/layout/Rect.h"
#include "events/core/ui/AvatarBadge.h"
#include "ui/kit/Countdown.h"
#include "ui/kit/QuellAnimatedButton.h"
#include "ui/windows/AbstractWindowViewController.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace events {

/// What the screen of any event is given. EventVisit makes it.
struct EventScreenData {
    std::shared_ptr<const core::FeatureContent> Content;  // texts, colors, sounds
    std::optional<engine::Date> End;                      // none: nobody needs to hurry
    bool WithFade = true;
    bool IsFirstVisit = false;  // of any event of its kind: the tutorial comes by itself
    std::optional<NextAvatar> Avatar = {};

    // ---- What the player does. Each may close the screen.
    std::function<bool(bool isAsked)> ShowTutorial;  // false: it couldn't be opened
    std::function<void()> ShowAvatar;                // the badge was tapped
    std::function<void()> Back;
    std::function<void()> Closed;
};

/// What the screens of events have in common: title, the time that is left, the ways back and to the help,
/// a picture that waits for the player, and a button for the next level.
class EventScreen : public ui::AbstractWindowViewController {
public:
    void Fields(engine::Visitor& visit);

protected:
    /// The sound of its buttons.
    explicit EventScreen(std::string click) : _click(std::move(click)) {}

    void OnInit() override;
    void OnUnload() override;

    /// First thing when it opens.
    void Enter(EventScreenData event);
    const EventScreenData& Event() const { return _event; }

    void Click();
    void GoBack();
    /// The one that comes by itself.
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
    engine::Ref<AvatarBadge> _badge;  // none: events of this kind give no pictures for the player
};

}  // namespace events
