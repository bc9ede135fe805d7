#include "events/core/ui/EventVisit.h"

#include "events/core/levels/EventsAdapterLevels.h"
#include "events/core/life/EventsAdapter.h"
#include "events/core/life/LiveEvent.h"
#include "events/core/ui/EventPopups.h"
#include "services/modes/IGameScreens.h"
#include "services/sound/GameMusic.h"
#include "ui/windows/UiSceneSettings.h"

namespace events {

namespace {

constexpr std::string_view ScreenName = "ge_screen";  // for analytics

void PlayMusic(std::string_view piece) {
    auto* music = core::ProjectContext::TryGetInstance<services::GameMusic>();
    if (music) music->PlayInstead(piece);
}

}  // namespace

EventScreenData EventVisit::Screen() const {
    return {.Content = _event->Content().Feature(),
        .End = _event->End(),
        .WithFade = _event->Settings().UseOpenFade.value_or(_event->AllSettings().OpensWithFade),
        .IsFirstVisit = _event->IsFirstVisit(),
        .ShowTutorial = [visit = *this](bool isAsked) { return visit.ShowTutorial(isAsked); },
        .Back = [visit = *this] { visit.Leave(); },
        .Closed = [visit = *this] { visit.End(); }};
}

std::shared_ptr<const ui::UiSceneSettings> EventVisit::OwnWindows() const {
    return _event->Content().Get<ui::UiSceneSettings>("windows");
}

void EventVisit::Begin() const {
    if (!_event) return;
    PlayMusic(_event->Info().Music);
    _event->ScreenOpened();
    _event->Meta().Send("lo_screen", {ScreenName, _request.Placement});
}

void EventVisit::End() const {
    PlayMusic({});
    if (_event) _event->ScreenClosed();
}

void EventVisit::Play(std::optional<EventPlayRequest> level, engine::Rect& button) const {
    if (!_event) return;
    Report("play");
    if (!level) return;
    level->PlayButton = button;
    EventsAdapterLevels::RequestLevelStart(*_event, std::move(*level));
}

bool EventVisit::ShowTutorial(bool isAsked, ui::Callback closed) const {
    if (!_event) return false;
    if (isAsked) Report("tutorial");
    return EventPopups(EventFace::Of(*_event)).ShowTutorial(&_event->FirstSteps(), std::move(closed));
}

bool EventVisit::ShowRewards(ui::Callback closed) const {
    if (!_event) return false;
    EventProgress& progress = _event->Progress();
    UnseenStep step = progress.Unseen();
    if (step.Award == 0u) step.Award.reset();  // the event's offer lacks this award, so nobody has won it
    std::erase_if(step.Rewards,
        [this](const EventsReward& reward) { return !_event->Game().CanShowReward(reward.RewardType); });
    const EventPosition now = progress.Position();
    const auto goOn = [event = _event, closed = std::move(closed)] {
        if (!closed) return;
        if (event && event->FinishReason() == FinishReason::Timeout) return services::Screens().OpenHome();
        closed();
    };
    const int stage = static_cast<int>(now.IsComplete ? now.Stages : now.Stage);
    const bool isShown = EventPopups(EventFace::Of(*_event)).ShowReward(step, stage, goOn);
    progress.ApplyWatchedStep();
    return isShown;
}

void EventVisit::ShowWon() const {
    if (!_event) return;
    const bool isWon = _event->WaitingPopup() == PopupTopic::Won;
    if (isWon && EventPopups(EventFace::Of(*_event)).ShowWon()) {
        _event->PopupShown(PopupTopic::Won);
    }
}

void EventVisit::Leave() const {
    if (_event) Report("back");
    if (_request.IsBackToWinScreen) {
        services::Screens().BackToWin();
    } else {
        services::Screens().OpenHome();
    }
}

void EventVisit::LeaveToMenu() const {
    if (_event) Report("main");
    services::Screens().OpenHome();
}

void EventVisit::Report(std::string_view action) const {
    _event->Meta().Send("lo_screen_action", {ScreenName, action});
}

}  // namespace events
