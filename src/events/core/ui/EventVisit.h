#pragma once

#include "core/container/ProjectContext.h"
#include "events/core/life/EventProgress.h"
#include "events/core/ui/EventScreen.h"
#include "ui/windows/IWindowsManager.h"

#include <optional>
#include <string_view>
#include <utility>

namespace events {

class LiveEvent;

/// Connects an event's open screen with the event, which can end at any moment. Copies belong to the same
/// visit, so each callback of the screen can have its own:
///
///     const EventVisit visit(event, request);
///     if (!visit.Open<MapScreen>({.Event = visit.Screen(), …})) return false;
///     visit.Begin();
class EventVisit {
public:
    EventVisit(LiveEvent& event, const ScreenRequest& request) : _event(event), _request(request) {}

    /// The values that the screens of all kinds need.
    EventScreenData Screen() const;
    /// Opens the window: in the event's own form, if its package has one.
    template <class Window>
    bool Open(typename Window::OpenData data) const {
        auto* windows = core::ProjectContext::GetInstance<ui::IWindowsManager>();
        return windows && windows->Open<Window>(std::move(data), {.Windows = OwnWindows()});
    }

    /// Must be called when the screen has opened.
    void Begin() const;

    /// Starts this level, from this button. None: there is no level left to play, so nothing starts.
    void Play(std::optional<EventPlayRequest> level, engine::Rect& button) const;
    /// Opens the event's tutorial. `isAsked`: the player has tapped the button for it. Returns false if the
    /// tutorial couldn't be opened.
    bool ShowTutorial(bool isAsked, ui::Callback closed = {}) const;
    /// Shows what the latest win brought, which then counts as seen. If this game has nothing to show, this
    /// returns false and `closed` isn't called. If `closed` is given and the event's time is over by then,
    /// the menu opens instead.
    bool ShowRewards(ui::Callback closed = {}) const;
    /// Shows that all is won, if the player wasn't told yet. The event then ends when its screen closes.
    void ShowWon() const;
    void Leave() const;
    void LeaveToMenu() const;

private:
    void End() const;  // called when the screen has closed
    std::shared_ptr<const ui::UiSceneSettings> OwnWindows() const;
    void Report(std::string_view action) const;

    engine::Ref<LiveEvent> _event;
    ScreenRequest _request;
};

}  // namespace events
