#include "events/postcard/PostcardEvent.h"

#include "engine/base/Log.h"
#include "events/core/ui/EventVisit.h"
#include "events/postcard/PostcardProgress.h"
#include "events/postcard/PostcardScreen.h"

namespace events::postcard {

namespace {

/// Each card gives one award, when it is full.
PostcardNews NewsOf(const PostcardProgress& progress, const UnseenStep& step) {
    return {.Won = progress.JustWon(), .IsCardFull = step.Award.has_value(), .HasRewards = step.HasGifts()};
}

ILevelPreviewController* PreviewFor(const LiveEvent& event) {
    auto* preview = core::ProjectContext::GetInstance<ILevelPreviewController>();
    if (preview) {
        preview->Initialize(event.Info().Id, event.Id());
    } else {
        engine::Log().Warning("[postcard] the event wants previews of its levels, but this game has none");
    }
    return preview;
}

}  // namespace

bool PostcardProgress::OpenScreen(const ScreenRequest& request) {
    const auto look = _event.Content().Get<PostcardLook>("screen");
    if (!look) return false;
    const UnseenStep step = Unseen();
    const PostcardNews news = NewsOf(*this, step);
    // When the time is over, the player comes back only to see gifts.
    if (_event.FinishReason() == FinishReason::Timeout && !step.HasGifts()) return false;
    const EventVisit visit(_event, request);

    const engine::Ref<PostcardProgress> self = *this;
    PostcardScreenData data{.Event = visit.Screen(),
        .Look = look,
        .State = State(),
        .News = news,
        .WinDelay = _event.Settings().WinDelay,
        .Play =
            [visit, self](const CellPlace& place, engine::Rect& button) {
                if (self) visit.Play(self->Level(place), button);
            },
        .ShowRewards = [visit](ui::Callback closed) { return visit.ShowRewards(std::move(closed)); }};
    if (Position().IsComplete) {
        data.Event.End.reset();
    } else if (_balance && _balance->Meta.IsPreview) {
        data.Preview = PreviewFor(_event);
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
