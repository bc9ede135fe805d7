#include "tournaments/ui/popups/Result.h"

#include "awards/ui/AwardPicture.h"
#include "core/container/ProjectContext.h"
#include "engine/assets/Assets.h"
#include "engine/run/Posted.h"
#include "engine/scene/Clone.h"
#include "services/avatars/AvatarView.h"
#include "tournaments/ui/popups/PopupFrame.h"
#include "ui/popups/FinishPopup.h"
#include "ui/popups/RewardPopup.h"

#include <memory>
#include <utility>
#include <vector>

namespace tournaments {

namespace {

using core::ProjectContext;

/// While any popup of the result holds this object, the next tournament waits. A popup can end by a button,
/// with its scene, or with the game.
class Ending final {
public:
    explicit Ending(TournamentsFacade& tournaments) : _tournaments(tournaments) {}
    ~Ending() {
        if (!_tournaments) return;
        engine::Post(engine::Guard(*_tournaments,
            [&tournaments = *_tournaments] { tournaments.PopupClosed(PopUpType::EventEnded); }));
    }
    Ending(const Ending&) = delete;
    Ending& operator=(const Ending&) = delete;

private:
    engine::Ref<TournamentsFacade> _tournaments;
};

struct Result {
    TournamentsFacade& Tournaments;
    PopupState State;
    std::shared_ptr<Ending> End;
};

const std::vector<ui::GradientStop> Head = {
    {.Position = 0, .ColorKey = "tn_head_bottom"_color}, {.Position = 1, .ColorKey = "tn_head_top"_color}};

// ---- Avatars

/// The won avatars that this game has, except the one that the player uses already.
std::vector<std::uint32_t> Shown(const std::vector<std::uint32_t>& avatars) {
    std::vector<std::uint32_t> shown = avatars;
    const auto& all = *ProjectContext::GetInstance<services::PlayerAvatars>();
    std::erase_if(
        shown, [&](std::uint32_t avatar) { return !all.PictureOf(avatar) || avatar == all.Worn(); });
    return shown;
}

bool ShowAvatars(const Result& result) {
    const auto avatars = Shown(result.State.Avatars);
    if (avatars.empty()) return false;
    const PopupFrame frame(result.Tournaments, result.State.Standings, "tr_avatar_reward");
    ui::RewardPopupData data{.Popup = frame.Data("tournaments_finish_awards"), .Gradient = Head};
    data.Popup.TitleKey = "tournaments_finished_avatar_title"_text;
    data.Popup.TextKey = "tournaments_finished_avatar_description"_text;
    data.Popup.Button = {"tournaments_finished_avatar_btn_apply"_text};
    data.Popup.SecondButton = {"tournaments_finished_avatar_btn_later"_text};
    data.Popup.OnClosed = [end = result.End] {};
    data.OnPageTurned = [frame](int page, int from) { frame.ReportTurn(page, from); };
    for (const std::uint32_t avatar : avatars) {
        const auto wear = [frame, avatar] {
            ProjectContext::GetInstance<services::PlayerAvatars>()->Wear(avatar);
            frame.Report("apply_avatar");
        };
        const auto show = [avatar, own = result.State.Standings.Look.AvatarAward](ui::RewardPage& page) {
            if (!own) {
                return page.ShowPicture(
                    ProjectContext::GetInstance<services::PlayerAvatars>()->PictureOf(avatar));
            }
            page.ShowOwn(*own);  // which may be no more than the picture itself
            if (auto* picture = page.GetNode().Below<services::AvatarView>()) picture->Show(avatar);
            page.Celebrate();
        };
        data.Rewards.push_back({.Show = show, .Take = wear, .Leave = frame.Reporting("later_avatar")});
    }
    return frame.Open<ui::RewardPopup>(std::move(data)) != nullptr;
}

// ---- Medals

/// The page of a medal. At its edges stands what flies over this tournament.
ui::Reward PageOf(const WonMedal& medal, const TournamentLook& look) {
    const auto show = [award = medal.Award, look](ui::RewardPage& page) {
        const auto usual = engine::Assets().Get<engine::Template>("tournaments/won_medal");
        PutPictures(engine::Instantiate(look.Award ? *look.Award : *usual, &page.GetNode()), look);
        awards::ShowAward(page, award);
    };
    return {.Show = show,
        .TitleKey = "tournaments_finished_title"_text,
        .TextKey = "tournaments_finished_description"_text};
}

bool ShowMedals(const Result& result) {
    const PopupFrame frame(result.Tournaments, result.State.Standings, "tr_event_reward");
    ui::RewardPopupData data{.Popup = frame.Data("tournaments_finish_awards"), .Gradient = Head};
    data.Popup.Button = {"tournaments_finished_btn_ok"_text, frame.Reporting("collect")};
    data.NextTextKey = "tournaments_finished_btn_next"_text;
    data.OnPageTurned = [frame](int page, int from) { frame.ReportTurn(page, from); };
    for (const WonMedal& medal : result.State.Medals)
        data.Rewards.push_back(PageOf(medal, result.State.Standings.Look));
    // The avatars come once this popup has gone. If its scene goes, too, nothing more is told.
    data.Popup.OnClosed = [result] { ShowAvatars(result); };
    return frame.Open<ui::RewardPopup>(std::move(data)) != nullptr;
}

// ---- No medals and no avatars

bool ShowNextTime(const Result& result) {
    const PopupFrame frame(result.Tournaments, result.State.Standings, "tr_event_next_time");
    ui::FinishPopupData data{frame.Data("tournaments_tournament_next_time_pop_up")};
    data.Popup.TitleKey = "tournaments_next_time_title"_text;
    data.Popup.TextKey = "tournaments_next_time_description"_text;
    data.Popup.Content = engine::Assets().Get<engine::Template>("tournaments/over");
    data.Popup.Button = {"tournaments_ok"_text, frame.Reporting("ok")};
    data.Popup.OnClosed = [end = result.End] {};
    return frame.Open<ui::FinishPopup>(std::move(data)) != nullptr;
}

}  // namespace

bool ShowResult(TournamentsFacade& tournaments, const PopupState& state) {
    const Result result{tournaments, state, std::make_shared<Ending>(tournaments)};
    // Avatars that no popup shows are given to the player, too.
    const bool isSilent = state.Medals.empty() && !state.Avatars.empty() && Shown(state.Avatars).empty();
    const bool isShown = !state.Medals.empty()    ? ShowMedals(result)
                         : !state.Avatars.empty() ? ShowAvatars(result)
                                                  : ShowNextTime(result);
    if (isShown || isSilent) tournaments.PopupShown(PopUpType::EventEnded);
    return isShown;
}

}  // namespace tournaments
