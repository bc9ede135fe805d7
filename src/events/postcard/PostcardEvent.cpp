#include "events/postcard/PostcardEvent.h"

#include "events/core/ui/EventVisit.h"
#include "events/postcard/PostcardProgress.h"
#include "events/postcard/PostcardScreen.h"

namespace events::postcard {

namespace {

PostcardNews NewsOf(const PostcardProgress& progress) {
    const UnseenStep step = progress.Unseen();
    const bool isCardFull = step.HasStep && (step.IsStageChange || progress.Position().IsComplete);
    const bool hasRewards = step.Award || step.Avatar || !step.Rewards.empty();
    return {.Won = progress.JustWon(), .IsCardFull = isCardFull, .HasRewards = hasRewards};
}

}  // namespace

bool PostcardProgress::OpenScreen(const ScreenRequest& request) {
    const auto look = _event.Content().Get<PostcardLook>("screen");
    if (!look) return false;
    // When the event's time is over, the screen opens only if it has something new to show.
    const PostcardNews news = NewsOf(*this);
    if (_event.FinishReason() == FinishReason::Timeout && !news.HasRewards) return false;

    const EventVisit visit(_event, request);
    const engine::Ref<PostcardProgress> self = *this;
    PostcardScreenData data{.Event = visit.Screen(),
        .Look = look,
        .State = State(),
        .News = news,
        .WinDelay = _event.Settings().WinDelay,
        .Play =
            [visit, self](const CellPlace& place, engine::Rect& from) {
                if (self) visit.Play(self->Level(place), from);
            },
        .ShowRewards = [visit](ui::Callback closed) { return visit.ShowRewards(std::move(closed)); }};
    if (Position().IsComplete) data.Event.End.reset();
    if (ShowsBoards()) {
        data.BoardOf = [self](const CellPlace& place) { return self ? self->Board(place) : std::nullopt; };
    }
    if (!visit.Open<PostcardScreen>(std::move(data))) return false;
    if (!news.HasRewards) ApplyWatchedStep();
    visit.Begin();
    return true;
}

CardReport PostcardProgress::ReportOnCard() const {
    return {std::string(engine::NameOf(_event.State())), Position().LevelsWon, Position().Stage};
}

}  // namespace events::postcard
