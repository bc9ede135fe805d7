#include "tournaments/ui/popups/Result.h"

#include "core/container/ProjectContext.h"
#include "engine/assets/Assets.h"
#include "engine/run/Posted.h"
#include "services/avatars/AvatarView.h"
#include "tournaments/ui/popups/HangingMedal.h"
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
            auto* picture = page.ShowOwn(*own).Below<services::AvatarView>();
            if (picture) picture->Show(avatar);
            page.Celebrate();
        };
        data.Rewards.push_back({.Show = show, .Take = wear, .Leave = frame.Reporting("later_avatar")});
    }
    return frame.Open<ui::RewardPopup>(std::move(data)) != nullptr;
}

// ---- Medals

/// The pages with the won medals. Each medal falls when its page is seen for the first time.
class MedalPages final {
public:
    explicit MedalPages(std::size_t count) : _pages(count) {}

    void Make(std::size_t index, const PopupState& result, ui::RewardPage& page) {
        const auto& own = result.Standings.Look.Award;
        const bool hasOwn = own && own->Peek<HangingMedal>();
        engine::Node& node = page.ShowOwn(
            hasOwn ? *own : *engine::Assets().Get<engine::Template>("tournaments/hanging_medal"));
        PutPictures(node, result.Standings.Look);
        // There are no rays above the medal, because their ends would be seen beside the ribbon.
        page.SetRays(engine::Assets().Get<engine::Sprite>("tournaments/rays-below.svg"));
        node.Get<HangingMedal>()->Show(result.Medals[index]);
        _pages[index] = page;
        if (index == 0) See(0);
    }
    void See(std::size_t index) {
        ui::RewardPage* page = std::exchange(_pages[index], {}).Get();
        if (page) page->GetNode().Below<HangingMedal>()->Fall([page] { page->Celebrate(); });
    }

private:
    std::vector<engine::Ref<ui::RewardPage>> _pages;  // medals that the player hasn't seen yet
};

bool ShowMedals(const Result& result) {
    const auto& medals = result.State.Medals;
    if (medals.empty()) return false;
    const PopupFrame frame(result.Tournaments, result.State.Standings, "tr_event_reward");
    ui::RewardPopupData data{.Popup = frame.Data("tournaments_finish_awards"), .Gradient = Head};
    data.Popup.Button = {"tournaments_finished_btn_ok"_text, frame.Reporting("collect")};
    data.NextTextKey = "tournaments_finished_btn_next"_text;
    const auto pages = std::make_shared<MedalPages>(medals.size());
    data.OnPageTurned = [frame, pages](int page, int from) {
        frame.ReportTurn(page, from);
        pages->See(static_cast<std::size_t>(page));
    };
    for (std::size_t i = 0; i < medals.size(); ++i) {
        const auto show = [pages, i, state = result.State](
                              ui::RewardPage& page) { pages->Make(i, state, page); };
        data.Rewards.push_back({.Show = show,
            .TitleKey = "tournaments_finished_title"_text,
            .TextKey = "tournaments_finished_description"_text});
    }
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
    const bool hasOnlyAvatars = state.Medals.empty() && !state.Avatars.empty();
    const bool isShown = hasOnlyAvatars          ? ShowAvatars(result)
                         : !state.Medals.empty() ? ShowMedals(result)
                                                 : ShowNextTime(result);
    // Avatars that no popup shows are given to the player, too.
    const bool isSilent = hasOnlyAvatars && Shown(state.Avatars).empty();
    if (isShown || isSilent) tournaments.PopupShown(PopUpType::EventEnded);
    return isShown;
}

}  // namespace tournaments
