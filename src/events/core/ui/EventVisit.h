#pragma once

#include "core/container/ProjectContext.h"
#include "engine/layout/Rect.h"
#include "events/core/life/EventProgress.h"
#include "events/core/life/EventType.h"
#include "events/core/ui/EventScreen.h"
#include "ui/windows/IWindowsManager.h"

#include <optional>
#include <string_view>
#include <utility>

namespace events {

class LiveEvent;

/// What an event's open screen may ask of its event, which can end at any moment. Copies speak for the same
/// visit, so the screen's callbacks keep one each:
///
///     const EventVisit visit(event, request);
///     if (!visit.Open<MapScreen>({.Event = visit.Screen(), …})) return false;
///     visit.Begin();
class EventVisit {
public:
    EventVisit(LiveEvent& event, const ScreenRequest& request) : _event(event), _request(request) {}

    /// Its time ran out. After one last level the player only comes back for gifts that they haven't seen.
    bool IsTooLate(const UnseenStep& news) const;
    /// What the screens of all kinds are given. Who asks has the first visit.
    EventScreenData Screen() const;
    /// In a form of the event's own, if its package has one.
    template <class Window>
    bool Open(typename Window::OpenData data) const {
        auto* windows = core::ProjectContext::GetInstance<ui::IWindowsManager>();
        return windows && windows->Open<Window>(std::move(data), {.Windows = OwnWindows()});
    }

    /// The screen is open, and has closed.
    void Begin() const;
    void End() const;

    /// None: there is nothing to play any more.
    void Play(std::optional<EventPlayRequest> level, engine::Rect& from) const;
    /// `isAsked`: by the player; else it comes by itself. False: it couldn't be opened.
    bool ShowTutorial(bool isAsked, ui::Callback closed = {}) const;
    /// What the latest win brought, an avatar last. It counts as seen once its popup is open, or when this
    /// game has nothing to show of it: then the answer is false, and `closed` isn't called.
    bool ShowRewards(ui::Callback closed = {}) const;
    /// All is won, and nobody has said so yet. The event then ends with the visit.
    void ShowWon() const;
    void Leave() const;
    void LeaveToMenu() const;

private:
    std::shared_ptr<const ui::UiSceneSettings> OwnWindows() const;
    /// The picture that waits behind the badge.
    void ShowAvatar() const;
    void Report(std::string_view action) const;

    engine::Ref<LiveEvent> _event;
    ScreenRequest _request;
};

}  // namespace events
