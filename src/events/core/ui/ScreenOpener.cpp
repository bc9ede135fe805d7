#include "events/core/ui/ScreenOpener.h"

#include "core/container/ProjectContext.h"
#include "engine/base/Clock.h"
#include "engine/net/Reachability.h"
#include "events/core/api/EventsController.h"
#include "services/modes/IGameScreens.h"
#include "ui/popups/LoadingScreen.h"
#include "ui/popups/QuellPopup.h"
#include "ui/sound/PlaybackController.h"
#include "ui/windows/IWindowsManager.h"
#include "ui/windows/UiSceneSettings.h"

namespace events {

namespace {

ui::IWindowsManager* Windows() {
    return core::ProjectContext::GetInstance<ui::IWindowsManager>();
}

EventsAlertPopupType AlertOf(PackageCallbackReason reason) {
    switch (reason) {
    case PackageCallbackReason::NoInternet:
        return EventsAlertPopupType::NoInternet;
    case PackageCallbackReason::NoSpace:
        return EventsAlertPopupType::NoDiskSpace;
    default:
        return EventsAlertPopupType::SomethingWrong;
    }
}

}  // namespace

bool ScreenOpener::Open(LiveEvent& event, const ScreenRequest& request) {
    if (!Windows() || !event.CanOpenScreen()) return false;
    if (event.CanShowFullUi()) {
        if (event.Progress().OpenScreen(request)) return true;
        // If the event's packages aren't ready now, the screen has just found out that one of them is broken.
        if (event.Packages().IsReady()) return false;
    }

    const EventPackages& packages = event.Packages();
    const auto trouble = packages.Trouble();
    const bool mayTryAgain = !packages.IsBusy() && packages.IsHaveSpaceToDownload();
    const auto tell = [&](EventsAlertPopupType why) {
        services::Screens().NeedScreenBelow();
        return EventPopups(EventFace::Of(event), request.Placement).ShowAlert(why);
    };
    if (trouble == PackageCallbackReason::BadFile) return tell(EventsAlertPopupType::SomethingWrong);
    if (trouble && !mayTryAgain) return tell(AlertOf(*trouble));
    if (engine::IsOffline() && !packages.IsDownloaded()) return tell(EventsAlertPopupType::NoInternet);
    return Wait(event, request);
}

// ---- Waiting for packages, while a loading screen is shown

bool ScreenOpener::Wait(LiveEvent& event, const ScreenRequest& request) {
    _waiting.Stop();
    const auto giveUp = engine::Guard(*this, [this] {
        ui::Playback().PlaySound(ui::SoundType::button_click);
        _waiting.Stop();
        services::Screens().NeedScreenBelow();
    });
    const ui::OpenOptions options{.Windows = event.Content().Get<ui::UiSceneSettings>("windows")};
    if (!Windows()->Open<ui::LoadingScreen>({.OnBackButtonClick = giveUp}, options)) return false;
    event.Meta().Send("lo_show_loading");
    _event = event;
    _request = request;
    event.Packages().Hurry();
    _waiting = engine::Run(*this, [this] { return Follow(); });
    return true;
}

engine::Routine ScreenOpener::Follow() {
    const double earliest = engine::Clock().Real() + _event->Info().LoadingSeconds;
    const auto isOver = [this] { return !_event || _event->Stage() == Stage::Gone; };
    while (true) {
        constexpr engine::AtMost download{300, "an event's packages"};
        const bool hasNews = co_await engine::Until(
            [&] {
                if (isOver() || _event->Packages().Trouble()) return true;
                return _event->CanShowFullUi() && _event->Packages().IsReady() &&
                       engine::Clock().Real() >= earliest;
            },
            download);
        if (isOver()) break;
        if (!hasNews && _event->Packages().IsBusy()) continue;  // the connection is slow
        if (const auto why = hasNews ? _event->Packages().Trouble() : PackageCallbackReason::Error) {
            const EventPopups popups(EventFace::Of(*_event), _request.Placement);
            Windows()->Close<ui::LoadingScreen>();
            const ui::Callback leave = engine::Guard(*this, [] { services::Screens().OpenHome(); });
            // If another message is open, this one isn't shown, and its buttons can't lead on.
            const bool isFree = !Windows()->IsOpened<ui::QuellPopupController>();
            if (!isFree || !popups.ShowAlert(AlertOf(*why), leave)) leave();
            co_return;
        }
        if (_event->Progress().OpenScreen(_request)) {
            Windows()->Close<ui::LoadingScreen>(false);
            co_return;
        }
        // If a package has just turned out to be broken, the next round says so.
        if (!isOver() && _event->Packages().IsReady()) break;
    }
    Windows()->Close<ui::LoadingScreen>();
    services::Screens().OpenHome();
}

}  // namespace events
