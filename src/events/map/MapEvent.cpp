#include "events/map/MapEvent.h"

#include "events/core/ui/EventLooks.h"
#include "events/core/ui/EventVisit.h"
#include "events/map/MapProgress.h"
#include "events/map/MapScreen.h"
#include "ui/popups/SlidedPopUpVc.h"

#include <algorithm>

namespace events::map {

namespace {

MapNews NewsOf(const UnseenStep& step) {
    if (step.IsStageChange || step.Award || !step.Rewards.empty()) return MapNews::Rewards;
    return step.HasStep ? MapNews::Level : MapNews::None;
}

}  // namespace

std::unique_ptr<EventStore> MapEvent::OpenStore(core::LocalStorage& storage) {
    return std::make_unique<EventFiles<MapSimpleEventMetaData>>(storage, SaveFolder, Info());
}

std::unique_ptr<EventProgress> MapEvent::MakeProgress(LiveEvent& event, core::LocalStorage& storage) {
    return std::make_unique<MapProgress>(event, storage);
}

bool MapEvent::OpenScreen(LiveEvent& event, const ScreenRequest& request) {
    const auto look = event.Content().Get<MapLook>("screen");
    if (!look) return false;
    auto& progress = static_cast<MapProgress&>(event.Progress());
    const MapNews news = NewsOf(progress.Unseen());
    const EventVisit visit(event, request);
    const bool isOpen = visit.Open<MapScreen>({.Event = visit.Screen(),
        .Look = look,
        .State = progress.State(),
        .News = news,
        .Play =
            [visit](engine::Rect& from) {
                if (LiveEvent* played = visit.Event()) {
                    visit.Play(static_cast<MapProgress&>(played->Progress()).NextLevel(), from);
                }
            },
        .ShowRewards = [visit] { return visit.ShowRewards(); }});
    if (!isOpen) return false;
    if (news == MapNews::Level) progress.ApplyWatchedStep();
    visit.Begin();
    return true;
}

/// Its only card invites, and counts the level that comes next.
CardReport MapEvent::ReportOnCard(const LiveEvent& event) const {
    const EventPosition now = event.Progress().Position();
    return {"active", std::min(now.LevelsWon + 1, now.Levels)};
}

}  // namespace events::map
