#include "gallery/features/TournamentsGallery.h"

#include "banners/frame/BannerFrame.h"
#include "engine/base/Clock.h"
#include "tournaments/ui/StandingsCard.h"
#include "tournaments/ui/StandingsList.h"
#include "tournaments/ui/TournamentBanner.h"
#include "tournaments/ui/popups/Samples.h"

#include <utility>

namespace gallery {

namespace {

tournaments::StandingsState MadeUp() {
    constexpr const char* names[] = {
        "Maren", "Tuomas", "Ilse", "Оксана", "小雨", "ليلى", "Νίκος", "ฝน", "Zoë"};
    constexpr int ownPlace = 7, rivals = 40;
    tournaments::BoardState board{
        .PlayerRow = ownPlace - 1, .SeenPlace = ownPlace + 3, .SeenPoints = 33, .Rise = 3};
    for (int place = 1; place <= rivals; ++place) {
        const bool isPlayer = place == ownPlace;
        board.Rows.push_back({.Place = place,
            .Name = isPlayer ? "You" : names[place % std::size(names)],
            .Points = 50 - place,
            .IsPlayer = isPlayer,
            .Avatar = static_cast<std::uint32_t>(place % 16),
            .Medal = place == 1   ? tournaments::TrophyType::Gold
                     : place == 2 ? tournaments::TrophyType::Silver
                     : place == 3 ? tournaments::TrophyType::Bronze
                     : place < 11 ? tournaments::TrophyType::Copper
                                  : tournaments::TrophyType::None});
    }
    tournaments::StandingsState standings{
        .Phase = tournaments::Phase::Running, .Id = "weekend", .Name = "weekend", .IsUpToDate = true};
    standings.End = engine::Clock().UtcNow() + engine::Duration::Hours(18.7);
    standings.Boards = {board};
    return standings;
}

}  // namespace

void TournamentsGallery::Fields(engine::Visitor& visit) {
    VISIT(_buttons, _page);
}

void TournamentsGallery::OnStart() {
    _buttons->Add("Medals", [this] { ShowNextPopup(); });
    _buttons->Add("Places", [this] { ShowPage(); });
}

void TournamentsGallery::ShowNextPopup() {
    tournaments::StandingsState standings{.Phase = tournaments::Phase::Running, .Name = "weekend"};
    standings.End = engine::Clock().UtcNow() + engine::Duration::Hours(18.7);
    tournaments::ShowSample(_tournaments, _nextPopup++, std::move(standings));
}

void TournamentsGallery::ShowPage() {
    engine::Node& page = engine::Instantiate(*_page, &GetNode());
    const tournaments::StandingsState standings = MadeUp();
    auto& banner = *page.Below<banners::BannerFrame>();
    banner.SetButton("tournaments_widget_see_all"_text);
    banner.SetEnd(standings.End);
    banner.Clicked.Add(*this, [&page] { engine::Destroy(page); });
    banner.Own<tournaments::BannerArt>().Show(standings, tournaments::BannerArt::Look::Place);
    page.Below<tournaments::StandingsCard>()->Fill(standings, *_settings);
    page.Below<tournaments::StandingsList>()->Open(standings.Boards.front(), {.PlacesRisen = 3});
}

}  // namespace gallery
