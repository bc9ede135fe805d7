#include "tournaments/ui/TournamentCards.h"

#include "banners/cards/PromoCard.h"
#include "engine/assets/Assets.h"
#include "tournaments/ui/StandingsCard.h"

#include <utility>

namespace tournaments {

TournamentCards::TournamentCards(TournamentsFacade& tournaments, Open open)
    : _tournaments(tournaments), _open(std::move(open)) {}

std::vector<banners::WidgetData> TournamentCards::GetWidgetsData(gameplay::GameMode) {
    const StandingsState standings = _tournaments.Standings();
    if (standings.Phase != Phase::Calibration && standings.Phase != Phase::Running) return {};
    const PlayerRowState* player = standings.Boards.empty() ? nullptr : standings.Boards.front().Player();
    const TournamentsSettings& settings = _tournaments.Settings();
    // A level is a point in whichever mode it is won: the rule is always asked for the main levels.
    const auto type = settings.Card.GetWidgetType(gameplay::GameMode::Default, player && player->Points > 0);
    if (type == banners::WidgetType::None) return {};

    const CardKind kind = type == banners::WidgetType::Progress ? CardKind::progress : CardKind::promo;
    const auto position = std::make_shared<int>(0);
    banners::WidgetData card{
        .Id = kind == CardKind::progress ? settings.ProgressWidgetId : settings.PromoWidgetId,
        .Priority = settings.CardPriority,
        .Feature = standings.Content,
        .End = standings.End,
        .Clock = standings.Clock,
        .Button = banners::CardButton{kind == CardKind::progress ? "tournaments_widget_see_all"
                                                                 : "tournaments_promo_widget_button",
            [this, kind, position] {
                _tournaments.ReportCardTap(kind, *position);
                _open(kind);
            }},
        .Shown = [this, kind, position] { _tournaments.ReportCard(kind, *position); },
        .Position = position};
    if (kind == CardKind::promo) {
        const TournamentPictures& pictures = standings.Pictures;
        constexpr engine::Vec2 bannerSize{48, 32};
        return {banners::PromoCard::Of(
            {.Picture = pictures.Card ? pictures.Card : pictures.Banner,
                .Background = pictures.CardGround,
                .PictureSize = pictures.Card ? std::nullopt : std::optional(bannerSize),
                .TitleKey = "tournaments_promo_widget_title",
                .TextKey = "tournaments_promo_widget_description"},
            std::move(card))};
    }
    card.Content = engine::Assets().Get<engine::Template>("tournaments/card");
    card.FillContent = [this](engine::Node& content) { content.Get<StandingsCard>()->Fill(_tournaments); };
    return {std::move(card)};
}

}  // namespace tournaments
