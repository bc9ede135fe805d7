#pragma once

#include "engine/draw/CanvasGroup.h"
#include "engine/tween/Tween.h"
#include "events/core/ui/EventFace.h"
#include "ui/windows/WindowContract.h"

namespace events {

/// A picture that an event shows between a level and its win screen: its template `before_win`, with this
/// component at the root. A tap ends it.
class BeforeWin final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Shows the picture when the level's screen has closed. Returns false if the event has none; `done`
    /// isn't called then.
    static bool Play(const EventFace& event, ui::Callback done);

    void OnStart() override;

private:
    void End();

    float _seconds = 1.5f;
    engine::Tween _show;
    ui::Callback _done;  // not called if the scene ends first
};

}  // namespace events
