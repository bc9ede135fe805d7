#include "events/map/MapEvent.h"

#include "events/core/ui/EventVisit.h"
#include "events/map/MapProgress.h"
#include "events/map/MapScreen.h"

#include <algorithm>

namespace events::map {

namespace {

MapNews NewsOf(const UnseenStep& step) {
    if (step.IsStageChange || step.Award) return MapNews::Award;
    return step.HasGifts() ? MapNews::Gift : MapNews::None;
}

}  // namespace

bool MapProgress::OpenScreen(const ScreenRequest& request) {
    const auto look = _event.Content().Get<MapLook>("screen");
    if (!look) return false;
    const MapNews news = NewsOf(Unseen());
    const EventVisit visit(_event, request);
    const bool isOpen = visit.Open<MapScreen>({.Event = visit.Screen(),
        .Look = look,
        .State = State(),
        .News = news,
        .Play =
            [visit, self = engine::Ref<MapProgress>(*this)](engine::Rect& button) {
                if (self) visit.Play(self->NextLevel(), button);
            },
        .ShowRewards = [visit] { return visit.ShowRewards(); }});
    if (!isOpen) return false;
    if (news == MapNews::None) ApplyWatchedStep();
    visit.Begin();
    return true;
}

/// Maps have only the card that invites the player. It reports the number of the next level.
CardReport MapProgress::ReportOnCard() const {
    const EventPosition now = Position();
    return {"active", std::min(now.LevelsWon + 1, now.Levels), now.Stage};
}

}  // namespace events::map
