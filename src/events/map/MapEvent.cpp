#include "events/map/MapEvent.h"

#include "core/container/ProjectContext.h"
#include "events/core/api/EventsController.h"
#include "events/core/ui/EventLooks.h"
#include "events/core/ui/EventPopups.h"
#include "events/map/MapProgress.h"
#include "events/map/MapScreen.h"
#include "ui/popups/SlidedPopUpVc.h"
#include "ui/windows/IWindowsManager.h"

namespace events::map {

namespace {

constexpr const char* ScreenName = "ge_screen";  // for the log

MapNews NewsOf(const UnseenStep& step) {
    if (step.IsStageChange) return MapNews::Stage;
    if (step.Award) return MapNews::Award;
    if (!step.Rewards.empty()) return MapNews::Reward;
    return step.HasStep ? MapNews::Level : MapNews::None;
}

/// What an open screen may ask of an event that can end at any moment.
class Visit {
public:
    Visit(LiveEvent& event, bool isBackToWinScreen) : _event(event), _isBackToWinScreen(isBackToWinScreen) {}

    void Play(engine::Rect& from) const {
        if (!_event) return;
        Report("play");
        auto level = Progress().NextLevel();
        if (!level) return;
        level->PlayButton = from;
        _event->PlayLevel(std::move(*level));
    }
    /// `isAsked`: by the player; else it comes by itself.
    bool ShowTutorial(bool isAsked) const {
        if (!_event) return false;
        if (isAsked) Report("tutorial");
        return EventPopups(EventFace::Of(*_event)).ShowTutorial(&_event->FirstSteps());
    }
    /// It counts as seen once its popup is open, or when there is nothing that this game could show.
    bool ShowRewards() const {
        if (!_event) return false;
        const UnseenStep step = Progress().Unseen();
        const EventPosition now = Progress().Position();
        const bool isShown = EventPopups(EventFace::Of(*_event))
                                 .ShowReward(step, static_cast<int>(now.IsComplete ? now.Stages : now.Stage));
        if (isShown || !step.Award) Progress().ApplyWatchedStep();
        return isShown;
    }
    void Leave() const {
        if (_event) Report("back");
        auto& ui = core::ProjectContext::GetInstance<EventsController>()->Ui();
        _isBackToWinScreen ? ui.ReturnToWinScreen() : ui.OpenStartScreen();
    }
    void Close() const {
        if (_event) _event->ScreenClosed();
    }

private:
    MapProgress& Progress() const { return static_cast<MapProgress&>(_event->Progress()); }
    void Report(std::string_view action) const {
        EventsCoreAnalytics::ScreenAction(_event->Meta(), ScreenName, action, _event->Segment());
    }

    engine::Ref<LiveEvent> _event;
    bool _isBackToWinScreen;
};

}  // namespace

std::unique_ptr<EventStore> MapEvent::OpenStore(core::LocalStorage& storage) {
    return std::make_unique<EventFiles<MapSimpleEventMetaData>>(storage, SaveFolder, Info());
}

std::unique_ptr<EventProgress> MapEvent::MakeProgress(LiveEvent& event, core::LocalStorage& storage) {
    return std::make_unique<MapProgress>(event, storage);
}

bool MapEvent::OpenScreen(LiveEvent& event, const ScreenRequest& request) {
    auto* windows = core::ProjectContext::GetInstance<ui::IWindowsManager>();
    const auto look = event.Content().Get<MapLook>("screen");
    if (!windows || !look) return false;
    auto& progress = static_cast<MapProgress&>(event.Progress());
    const MapNews news = NewsOf(progress.Unseen());
    const Visit visit(event, request.IsBackToWinScreen);
    const auto& settings = core::ProjectContext::GetInstance<EventsController>()->Settings();
    const bool isOpen = windows->Open<MapScreen>({.Content = event.Content().Feature(),
        .Look = look,
        .State = progress.State(),
        .News = news,
        .End = event.End(),
        .WithFade = settings.OpensWithFade,
        .IsFirstVisit = event.TakeFirstVisit(),
        .Play = [visit](engine::Rect& from) { visit.Play(from); },
        .ShowTutorial = [visit](bool isAsked) { return visit.ShowTutorial(isAsked); },
        .Back = [visit] { visit.Leave(); },
        .ShowRewards = [visit] { return visit.ShowRewards(); },
        .Closed = [visit] { visit.Close(); }});
    if (!isOpen) return false;
    if (news == MapNews::Level) progress.ApplyWatchedStep();
    EventsCoreAnalytics::Screen(event.Meta(), ScreenName, request.Placement, event.Segment());
    event.ScreenOpened();
    return true;
}

}  // namespace events::map
