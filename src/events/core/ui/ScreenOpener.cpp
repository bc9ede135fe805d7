#include "events/core/ui/ScreenOpener.h"

#include "core/container/ProjectContext.h"
#include "engine/base/Clock.h"
#include "engine/net/Reachability.h"
#include "events/core/api/EventsController.h"
#include "services/modes/IGameScreens.h"
#include "ui/popups/LoadingScreen.h"
#include "ui/sound/PlaybackController.h"
#include "ui/windows/IWindowsManager.h"

#include <algorithm>
#include <utility>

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
    if (!event.CanOpenScreen()) return false;
    if (event.CanShowFullUi()) {
        if (event.Progress().OpenScreen(request)) return true;
        if (event.Packages().IsReady()) return false;  // else one of them has just turned out to be broken
    }

    const EventPackages& packages = event.Packages();
    const auto trouble = packages.Trouble();
    const bool mayTryAgain = !packages.IsBusy() && packages.IsHaveSpaceToDownload();
    const auto tell = [&](EventsAlertPopupType why) {
        return EventPopups(EventFace::Of(event), request.Placement).ShowAlert(why);
    };
    if (trouble == PackageCallbackReason::BadFile) return tell(EventsAlertPopupType::SomethingWrong);
    if (mayTryAgain && engine::IsOffline()) {
        return tell(EventsAlertPopupType::NoInternet);
    }
    if (mayTryAgain || !trouble) return Wait(event, request);
    return tell(AlertOf(*trouble));
}

// ---- Behind the loading screen

bool ScreenOpener::Wait(LiveEvent& event, const ScreenRequest& request) {
    StopWaiting();
    auto* windows = Windows();
    const auto giveUp = engine::Guard(*this, [this] { StopWaiting(); });
    if (!windows || !windows->Open<ui::LoadingScreen>({.OnBackButtonClick = giveUp})) return false;
    event.Meta().Send("lo_show_loading");
    _event = event;
    _request = request;
    _since = engine::Clock().Real();
    event.Changed.Add(*this, &ScreenOpener::Follow);
    event.Packages().Failed.Add(*this, [this](PackageCallbackReason why) { Fail(AlertOf(why)); });
    event.Packages().Hurry();  // an answer may come within this call
    return true;
}

void ScreenOpener::Follow() {
    if (!_event || !_event->CanShowFullUi() || !_event->Packages().IsReady() || _opening.Running()) return;
    const double passed = engine::Clock().Real() - _since;
    const float left = _event->Info().LoadingSeconds - static_cast<float>(passed);
    if (left <= 0) return OpenWaited();
    _opening = core::InvokeAction(
        *this, [this] { OpenWaited(); }, left);
}

void ScreenOpener::OpenWaited() {
    auto* event = _event.Get();
    if (!event) return;
    const bool isOpen = event->Progress().OpenScreen(_request);
    // A package may turn out to be broken only now. It comes anew, or the player has been told.
    if (!isOpen && (!_event || !event->Packages().IsReady())) return;
    StopWaiting();
    Windows()->Close<ui::LoadingScreen>(!isOpen);
    if (!isOpen) services::Screens().OpenMenu();
}

void ScreenOpener::Fail(EventsAlertPopupType why) {
    const EventFace event = EventFace::Of(*_event);
    const std::string placement = _request.Placement;
    StopWaiting();
    Windows()->Close<ui::LoadingScreen>();
    const ui::Callback leave = engine::Guard(*this, [] { services::Screens().OpenMenu(); });
    if (!EventPopups(event, placement).ShowAlert(why, leave)) leave();
}

void ScreenOpener::GiveUp(const LiveEvent& event) {
    if (_event.Get() != &event) return;
    StopWaiting();
    Windows()->Close<ui::LoadingScreen>();
    services::Screens().OpenMenu();
}

void ScreenOpener::StopWaiting() {
    _opening.Stop();
    if (auto* event = _event.Get()) {
        event->Changed.RemoveAll(*this);
        event->Packages().Failed.RemoveAll(*this);
    }
    _event = nullptr;
}

}  // namespace events
