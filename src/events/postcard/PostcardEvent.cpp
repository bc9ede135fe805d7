#include "events/postcard/PostcardEvent.h"

#include "core/container/ProjectContext.h"
#include "events/core/api/EventsController.h"
#include "events/core/ui/EventVisit.h"
#include "events/postcard/PostcardProgress.h"
#include "events/postcard/PostcardScreen.h"

namespace events::postcard {

namespace {

std::optional<gameplay::LevelData> BoardOf(const LiveEvent* event, const CellPlace& place) {
    if (!event || !event->Packages().Levels()) return std::nullopt;
    const auto level = static_cast<PostcardProgress&>(event->Progress()).Level(place);
    if (!level) return std::nullopt;
    auto board = event->Packages().Levels()->Record<gameplay::LevelData>(level->LevelId);
    return board ? std::optional(std::move(*board)) : std::nullopt;
}

PostcardNews NewsOf(const PostcardProgress& progress) {
    const UnseenStep step = progress.Unseen();
    const bool isCardFull = step.HasStep && (step.IsStageChange || progress.Position().IsComplete);
    const bool hasRewards = step.Award || step.Avatar || !step.Rewards.empty();
    return {.Won = progress.JustWon(), .IsCardFull = isCardFull, .HasRewards = hasRewards};
}

}  // namespace

std::unique_ptr<EventStore> PostcardEvent::OpenStore(core::LocalStorage& storage) {
    return std::make_unique<EventFiles<PostcardEventMetaData>>(storage, SaveFolder, Info());
}

std::unique_ptr<EventProgress> PostcardEvent::MakeProgress(LiveEvent& event, core::LocalStorage& storage) {
    return std::make_unique<PostcardProgress>(event, storage);
}

bool PostcardEvent::OpenScreen(LiveEvent& event, const ScreenRequest& request) {
    const auto look = event.Content().Get<PostcardLook>("screen");
    if (!look) return false;
    auto& progress = static_cast<PostcardProgress&>(event.Progress());
    // Who is late may only come for what they haven't seen.
    const PostcardNews news = NewsOf(progress);
    if (event.FinishReason() == FinishReason::Timeout && !news.HasRewards) return false;

    const EventVisit visit(event, request);
    const auto& settings = core::ProjectContext::GetInstance<EventsController>()->Settings();
    PostcardScreenData data{.Event = visit.Screen(),
        .Look = look,
        .State = progress.State(),
        .News = news,
        .Avatar = progress.Avatar(),
        .WinDelay = settings.Of(Info().Name).WinDelay,
        .Play =
            [visit](const CellPlace& place, engine::Rect& from) {
                if (LiveEvent* played = visit.Event()) {
                    visit.Play(static_cast<PostcardProgress&>(played->Progress()).Level(place), from);
                }
            },
        .ShowRewards = [visit](ui::Callback closed) { return visit.ShowRewards(std::move(closed)); },
        .ShowAvatar = [visit] { visit.ShowAvatar(); }};
    if (progress.Position().IsComplete) data.Event.End.reset();
    if (progress.ShowsBoards()) {
        data.BoardOf = [visit](const CellPlace& place) { return BoardOf(visit.Event(), place); };
    }
    if (!visit.Open<PostcardScreen>(std::move(data))) return false;
    if (!news.HasRewards) progress.ApplyWatchedStep();
    visit.Begin();
    return true;
}

CardReport PostcardEvent::ReportOnCard(const LiveEvent& event) const {
    return {std::string(engine::NameOf(event.State())), event.Progress().Position().LevelsWon};
}

}  // namespace events::postcard
