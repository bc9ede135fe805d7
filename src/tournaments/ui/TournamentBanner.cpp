#include "tournaments/ui/TournamentBanner.h"

#include "banners/carousel/BannersProviderController.h"
#include "banners/frame/BannerFrame.h"
#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "engine/assets/Assets.h"
#include "platform/config/IConfigController.h"
#include "platform/native/IQuellAppController.h"
#include "tournaments/reports/TournamentReports.h"

#include <algorithm>
#include <utility>

namespace tournaments {

// ---- The picture on the banner

void BannerArt::Fields(engine::Visitor& visit) {
    VISIT(_picture, _places, _above, _below, _placeAbove, _placeBelow, _place, _rise, _news, _over);
}

void BannerArt::Show(const StandingsState& standings, Look look) {
    const PlayerRowState* player = standings.Player();
    const bool showsPlace = look == Look::Place && player;
    const float size = look == Look::PictureAboveTitle ? 0.66f : 1;
    _picture->GetNode().SetActive(!showsPlace);
    _picture->GetNode().Scale = {size, size};
    _picture->SetSprite(standings.Look.Banner);
    _places->SetActive(showsPlace);
    _news->SetActive(std::ranges::any_of(standings.Boards, &BoardState::HasNews));
    if (_over) _over->SetActive(!standings.IsOn());
    if (!showsPlace) return;
    const BoardState& board = standings.Boards.front();
    _place->Show(player->Place, player->Medal);
    _rise->Show(board.SeenPlace == 0 ? 0 : board.SeenPlace - player->Place);
    _above->SetActive(player->Place > 1);
    _placeAbove->SetText(std::to_string(player->Place - 1));
    _below->SetActive(player->Place < static_cast<int>(board.Rows.size()));
    _placeBelow->SetText(std::to_string(player->Place + 1));
}

// ---- The banner in the menu

TournamentBanner::TournamentBanner(TournamentsFacade& tournaments, std::function<void()> open)
    : _tournaments(tournaments), _open(std::move(open)) {
    _tournaments.Changed.Add(*this, &TournamentBanner::Follow);
    // A new session can begin while the banner is visible. It counts as seen in that session, too.
    core::ProjectContext::GetInstance<platform::IQuellAppController>()->SessionStateChanged.Add(
        *this, [this](platform::QuellSessionState state) {
            const bool isSeen = _visit && _visit->Banner.HasFocus();
            if (state == platform::QuellSessionState::started && isSeen) ReportSeen();
        });
    Follow();
}

void TournamentBanner::Follow() {
    const StandingsState standings = _tournaments.Standings();
    const bool isOver = standings.Phase == Phase::Over || standings.Phase == Phase::Result;
    const bool isAllowed = _tournaments.IsBannerAllowed();
    if (!isAllowed || (!standings.IsOn() && !(isOver && WasShown()))) {
        const bool isGone = standings.Phase == Phase::None;
        if (_visit && _visit->Banner.IsWanted()) _visit->Banner.Hide(isAllowed && isGone);
        return;
    }
    if (!_visit || _visit->Id != standings.Id) Begin(standings);
    _visit->Banner.Refresh();
    if (!_visit->Banner.IsWanted()) _visit->Banner.Show(!WasShown());
}

bool TournamentBanner::WasShown() const {
    const auto* tournament = _tournaments.Current();
    return tournament && tournament->Has(OncePerTournament::BannerShowed);
}

/// Reports that the player has seen the banner, once in each session. If the tournament was already over when
/// the game was started, nothing is reported.
void TournamentBanner::ReportSeen() {
    const StandingsState standings = _tournaments.Standings();
    if (standings.Id != _visit->Id || !_visit->WasOn) return;
    const int session = core::ProjectContext::GetInstance<platform::IQuellAppController>()->SessionNumber();
    if (std::exchange(_visit->ReportedIn, session) == session) return;
    Analytics.Send("tournaments_show_banner", {standings.Name, ModuleVersion});
}

void TournamentBanner::Begin(const StandingsState& standings) {
    const auto& own = standings.Look.BannerTemplate;
    const bool hasOwn = own && own->Peek<banners::BannerFrame>();
    _visit.emplace(standings.Id,
        banners::BannerData{.Id = {1, 0, 2},
            .OrderPriority = _tournaments.Settings().BannersOrderPriority,
            .Template = hasOwn ? own : engine::Assets().Get<engine::Template>("tournaments/banner"),
            .Feature = standings.Look.Content,
            .Fill = [this](banners::BannerFrame& frame) { Fill(frame); },
            .Click = _open});
    _visit->Banner.FocusChanged.Add(*this, [this](bool hasFocus) {
        if (hasFocus) ReportSeen();
    });
    _visit->Game.AddTo<banners::BannersProviderController>(_visit->Banner);
}

void TournamentBanner::Fill(banners::BannerFrame& frame) {
    const StandingsState standings = _tournaments.Standings();
    if (standings.Id != _visit->Id) return;  // the banner is about to vanish, and keeps its look
    const bool isOn = standings.IsOn();
    const PlayerRowState* player = standings.Player();
    const auto& config = *core::ProjectContext::GetInstance<platform::IConfigController>();
    const bool showsPlace = config.GetConfigValue("tournaments_rank_on_banner_enabled", 0) == 1;
    using enum BannerArt::Look;
    const auto look = showsPlace && player                            ? Place
                      : _tournaments.Settings().BannerDescKey.empty() ? Picture
                                                                      : PictureAboveTitle;
    if (auto* art = frame.GetNode().Below<BannerArt>()) art->Show(standings, look);
    frame.SetTitle(look == PictureAboveTitle ? _tournaments.Settings().BannerDescKey : engine::TextKey(),
        {core::ProjectContext::GetInstance<core::LocalizationController>()->FormatNumber(
            player ? player->Points : 0)});
    frame.SetButton(!isOn                       ? "tournaments_banner_over"_text
                    : standings.LevelsToGo == 0 ? "tournaments_widget_see_all"_text
                                                : "tournaments_banner_join"_text);
    if (!isOn) return frame.RemoveEnd();
    frame.SetEnd(standings.End, standings.Clock);
    _visit->WasOn = true;
    if (_visit->Banner.HasFocus()) ReportSeen();  // by a wrong clock, the tournament had seemed to be over
    _tournaments.BannerShown();
}

}  // namespace tournaments
