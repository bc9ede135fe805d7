#include "tournaments/ui/TournamentCards.h"

#include "banners/cards/PromoCard.h"
#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "engine/assets/Assets.h"
#include "engine/net/Reachability.h"
#include "tournaments/ui/StandingsCard.h"

#include <algorithm>
#include <string>
#include <utility>

namespace tournaments {

namespace {

/// Reports that the card was seen or tapped, with its place among all cards, from 1.
void Report(const StandingsState& standings, CardKind card, int position, bool isTap) {
    const bool isPlaced = standings.LevelsToGo == 0;
    if (standings.Phase == Phase::None || (isPlaced && standings.Boards.empty())) return;
    const auto place = [&](LeaderboardType type) {
        const auto board = std::ranges::find(standings.Boards, type, &BoardState::Type);
        const bool isKnown = isPlaced && board != standings.Boards.end() && board->Player();
        return isKnown ? std::to_string(board->Player()->Place) : "";
    };
    const CardPhase phase = engine::IsOffline()                ? CardPhase::no_internet
                            : standings.Phase == Phase::Result ? CardPhase::time_out
                            : isPlaced                         ? CardPhase::active
                                                               : CardPhase::calibraion;
    const std::string best = place(LeaderboardType::max_score), sum = place(LeaderboardType::total_score);
    const std::string at = std::to_string(position);
    if (!isTap)
        return Analytics.Send(
            "tournaments_widget", {standings.Name, ModuleVersion, card, best, sum, phase, at});
    Analytics.Send(
        "tournaments_widget_action", {standings.Name, ModuleVersion, card, best, sum, phase, at, "open"});
}

}  // namespace

TournamentCards::TournamentCards(TournamentsFacade& tournaments, Open open)
    : _tournaments(tournaments), _open(std::move(open)) {
    tournaments.Changed.Add(*this, &TournamentCards::FollowTournament);
}

void TournamentCards::FollowTournament() {
    const StandingsState standings = _tournaments.Standings();
    if (_tournament.empty() || (standings.IsOn() && standings.Id == _tournament)) return;
    _tournament.clear();
    TerminationRequest.Raise(_card);
}

std::vector<banners::WidgetData> TournamentCards::GetWidgetsData(gameplay::GameMode) {
    const StandingsState standings = _tournaments.Standings();
    if (!standings.IsOn()) return {};
    const PlayerRowState* player = standings.Player();
    const TournamentsSettings& settings = _tournaments.Settings();
    // Levels of all modes give points. So the rule for the main levels is used in every mode.
    const auto type = settings.Card.GetWidgetType(gameplay::GameMode::Default, player && player->Points > 0);
    if (type == banners::WidgetType::None) return {};

    const CardKind kind = type == banners::WidgetType::Progress ? CardKind::progress : CardKind::promo;
    const auto position = std::make_shared<int>(0);
    banners::WidgetData card{
        .Id = kind == CardKind::progress ? settings.ProgressWidgetId : settings.PromoWidgetId,
        .Priority = settings.CardPriority,
        .Feature = standings.Look.Content,
        .End = standings.End,
        .Clock = standings.Clock,
        .Button = banners::CardButton{kind == CardKind::progress ? "tournaments_widget_see_all"_text
                                                                 : "tournaments_promo_widget_button"_text,
            [this, kind, position] {
                Report(_tournaments.Standings(), kind, *position, true);
                _open(kind);
            }},
        .Shown = [this, kind, position] { Report(_tournaments.Standings(), kind, *position, false); },
        .Position = position};
    if (kind == CardKind::promo) {
        card.Card = settings.BaseWidgetTemplate;
        card.Content = settings.PromoWidgetContentTemplate;
        _tournament = standings.Id;
        _card = card.Id;
        const TournamentLook& look = standings.Look;
        const bool isArabic = core::ProjectContext::GetInstance<core::LocalizationController>()->IsArabic();
        const auto& picture = isArabic && look.ArabicCard ? look.ArabicCard : look.Card;
        constexpr engine::Vec2 bannerSize{48, 32};
        return {banners::PromoCard::Of({.Picture = picture ? picture : look.Banner,
                                           .Background = look.CardGround,
                                           .PictureSize = picture ? std::nullopt : std::optional(bannerSize),
                                           .Title = "tournaments_promo_widget_title"_text,
                                           .Text = "tournaments_promo_widget_description"_text},
            std::move(card))};
    }
    card.Card = settings.ProgressWidgetTemplate;
    card.Content = settings.ProgressWidgetContentTemplate;
    if (!card.Content) card.Content = engine::Assets().Get<engine::Template>("tournaments/card");
    card.FillContent = [this](engine::Node& content) { content.Get<StandingsCard>()->Fill(_tournaments); };
    return {std::move(card)};
}

}  // namespace tournaments
