#include "events/core/ui/EventScreens.h"

#include "core/container/ProjectContext.h"
#include "engine/assets/Assets.h"
#include "engine/data/ValueText.h"
#include "events/core/reports/EventReports.h"
#include "events/core/ui/EventScreen.h"
#include "events/core/ui/WidgetIds.h"
#include "services/modes/IGameScreens.h"
#include "services/scenes/GlobalFade.h"
#include "ui/popups/FinishPopup.h"
#include "ui/popups/PromoPopup.h"
#include "ui/windows/IWindowsManager.h"
#include "ui/windows/UiSceneSettings.h"

#include <set>
#include <utility>

namespace events {

using core::ProjectContext;

EventFace EventFace::Of(const LiveEvent& event) {
    return {.Kind = &event.Info(),
        .Content = &event.Content(),
        .Meta = event.Meta(),
        .Awards = event.Offer().Awards,
        .End = event.End(),
        .IsComplete = event.Progress().Position().IsComplete,
        .Counts = event.Progress().LevelMode(),
        .SortingOrder = event.Settings().PopupsSortingIndex ? event.Settings().PopupsSortingIndex
                                                            : event.AllSettings().PopupSortingOrder,
        .BannerSystemId = event.AllSettings().BannerSystemId,
        .SystemId = event.AllSettings().SystemId};
}

EventScreens::~EventScreens() {
    if (_events) _events->UseScreens(nullptr);
}

void EventScreens::Start(EventsController& events) {
    SetInitialized();
    if (!events.IsEnabled()) return;
    _events = &events;
    _cards.emplace(events, [this](LiveEvent& event) { OpenFromCard(event); });
    const std::set scenes{services::ProjectScenes::Menu, services::ProjectScenes::Game};
    _game.AddWindows(scenes, engine::Assets().Get<ui::UiSceneSettings>("events/ui/windows"));
    _game.AddPopups({.Changed = _popupRequested,
        .Show =
            [this](services::PopupPlace place) {
                return place == services::PopupPlace::MainScreen && TryShowPopup();
            },
        .Turn = 3});
    _game.AddTo<banners::WinScreenWidgetsProvidersRegistry>(*_cards);
    events.UseScreens(this);
    events.EventsChanged.Add(*this, &EventScreens::UpdateBanners);
    UpdateBanners();
}

void EventScreens::UpdateBanners() {
    std::set<std::pair<std::uint32_t, std::uint32_t>> living;
    for (const auto& each : _events->Events()) {
        LiveEvent* event = each.Get();
        if (!event || _events->IsHidden(event->Info())) continue;
        const std::pair key{event->Info().Id, event->Id()};
        living.insert(key);
        if (_banners.contains(key)) continue;
        event->Changed.Add(*this, [this, each] {
            if (each) CorrectOldWords(*each);
        });
        _banners[key] = std::make_unique<LiveBanner>(*event, [this, each] {
            if (each) Tap(*each);
        });
    }
    std::erase_if(_banners, [&](const auto& entry) { return !living.contains(entry.first); });
}

/// Closes a popup whose text is no longer true, because the event has opened. The event's open screen shows
/// the time that is left now, because the makers can change it.
void EventScreens::CorrectOldWords(LiveEvent& event) {
    if (_popup.IsLock && !event.Locked()) ClosePopup(event);
    if (!event.IsScreenOpen()) return;
    auto& windows = *ProjectContext::GetInstance<ui::IWindowsManager>();
    for (EventScreen* screen : windows.Ground().AllBelow<EventScreen>()) screen->SetEnd(event.End());
}

void EventScreens::Tap(LiveEvent& event) {
    const EventFace face = EventFace::Of(event);
    // Analytics always get "ready" for a tap on an event's banner, even if packages are still missing.
    const auto report = [&] { event.Meta().Send("lo_banner_click", {"ready", TypeOfEventBanner(face)}); };
    if (const auto lock = event.Locked()) {
        report();
        const EventPopups popups(face, "ge_banner_coming_soon");
        const auto closed = engine::Guard(*this, [this] { _popup = {}; });
        if (popups.ShowLocked(*lock, closed)) _popup = {event, true, true};
    } else if (event.CanOpenScreen()) {
        event.FirstSteps().BannerClick();
        report();
        OpenScreen(event, {.Placement = std::string(event.Info().BannerPlacement)});
    }
}

void EventScreens::OpenFromCard(LiveEvent& event) {
    event.FirstSteps().WidgetClick();
    const ScreenRequest request{
        .Placement = std::string(event.Info().CardPlacement), .IsBackToWinScreen = true};
    if (!OpenScreen(event, request)) services::Screens().OpenHome();
}

bool EventScreens::OpenScreen(LiveEvent& event, const ScreenRequest& request) {
    return _opener.Open(event, request);
}

void EventScreens::Close(LiveEvent& event) {
    _cards->TerminationRequest.Raise(CardIdOf(EventFace::Of(event)));
    if (_popup.IsPromo || !event.Info().LastPopupStays) ClosePopup(event);
    // If a level is about to open, the player wouldn't see the menu, nor what it tells.
    if (event.IsScreenOpen() && !services::GlobalFade::IsCovering()) services::Screens().OpenHome();
}

void EventScreens::ClosePopup(LiveEvent& event) {
    if (_popup.Event.Get() != &event) return;
    auto& windows = *ProjectContext::GetInstance<ui::IWindowsManager>();
    if (_popup.IsPromo) {
        windows.Close<ui::PromoPopup>();
    } else {
        windows.Close<ui::FinishPopup>();
    }
}

// ---- Popups in the menu

/// Shows the first popup that an event wants to show. Within a kind of events, invitations come first.
bool EventScreens::TryShowPopup() {
    for (const EventList* kind : _events->Kinds()) {
        if (_events->IsHidden(kind->Info())) continue;
        for (const PopupTopic popup : {PopupTopic::Promo, PopupTopic::Won, PopupTopic::Over}) {
            for (const auto& event : kind->Live()) {
                if (event && event->WaitingPopup() == popup && ShowPopup(*event, popup)) return true;
            }
        }
    }
    return false;
}

bool EventScreens::ShowPopup(LiveEvent& event, PopupTopic popup) {
    const engine::Ref<LiveEvent> ref = event;
    const EventPopups popups(EventFace::Of(event), "g_startscreen");
    if (popup == PopupTopic::Promo && !popups.HasPromo()) {
        event.PopupShown(popup);  // the open event's banner in the menu invites the player
        return false;
    }
    const auto closed = engine::Guard(*this, [this, ref, popup] {
        _popup = {};
        if (ref) ref->PopupClosed(popup);
    });
    const auto open = engine::Guard(*this, [this, ref] {
        if (ref) OpenScreen(*ref, {.Placement = "g_promo_popup"});
    });
    const auto play = [ref, open] {
        if (ref) ref->FirstSteps().PromoPopupClick();
        // The menu fades only if the popup above it is gone.
        ProjectContext::GetInstance<ui::IWindowsManager>()->OpenNext(open);
    };
    const bool isShown = popup == PopupTopic::Promo  ? popups.ShowPromo(play, closed)
                         : popup == PopupTopic::Won  ? popups.ShowWon(closed)
                         : popup == PopupTopic::Over ? popups.ShowOver(closed)
                                                     : false;
    if (!isShown) return false;
    const auto missing = popup == PopupTopic::Promo ? popups.MissingColors() : std::vector<std::string>();
    if (!missing.empty())
        ReportMissingColors(event, "promo popup. has no values for: " + engine::Join(missing, ","));
    _popup = {event, popup == PopupTopic::Promo};
    event.PopupShown(popup);
    return true;
}

}  // namespace events
