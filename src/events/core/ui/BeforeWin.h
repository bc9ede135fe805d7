#pragma once

#include "engine/draw/CanvasGroup.h"
#include "engine/tween/Tween.h"
#include "events/core/ui/EventFace.h"
#include "ui/windows/WindowContract.h"

namespace events {

/// A picture that an event shows between a level and its win screen, on the root of its template
/// `before_win`. A tap ends it: nobody has to wait.
class BeforeWin final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Where the level was, which has closed. False: the event has none; `done` isn't called then.
    static bool Play(const EventFace& event, ui::Callback done);

    void OnStart() override;

private:
    void End();

    float _seconds = 1.5f;
    engine::Tween _show;
    ui::Callback _done;  // not when its scene ends: then there is nowhere to go on
};

}  // namespace events
