#include "tournaments/ui/ScreensGallery.h"

#include "banners/frame/BannerFrame.h"
#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "tournaments/ui/StandingsCard.h"
#include "tournaments/ui/StandingsList.h"
#include "tournaments/ui/TournamentBanner.h"
#include "ui/kit/QuellAnimatedButton.h"

namespace tournaments {

namespace {

StandingsState MadeUp() {
    constexpr const char* names[] = {
        "Maren", "Tuomas", "Ilse", "Оксана", "小雨", "ليلى", "Νίκος", "ฝน", "Zoë"};
    constexpr int ownPlace = 7, rivals = 40;
    BoardState board{.PlayerRow = ownPlace - 1, .SeenPlace = ownPlace + 3, .SeenPoints = 33, .Rise = 3};
    for (int place = 1; place <= rivals; ++place) {
        const bool isPlayer = place == ownPlace;
        board.Rows.push_back({.Place = place,
            .Name = isPlayer ? "You" : names[place % std::size(names)],
            .Points = 50 - place,
            .IsPlayer = isPlayer,
            .Avatar = static_cast<std::uint32_t>(place % 16),
            .Medal = place == 1   ? TrophyType::Gold
                     : place == 2 ? TrophyType::Silver
                     : place == 3 ? TrophyType::Bronze
                     : place < 11 ? TrophyType::Copper
                                  : TrophyType::None});
    }
    StandingsState standings{.Phase = Phase::Running, .Id = "weekend", .Name = "weekend", .IsUpToDate = true};
    standings.End = engine::Clock().UtcNow() + engine::Duration::Hours(18.7);
    standings.Boards = {board};
    return standings;
}

}  // namespace

void ScreensGallery::Fields(engine::Visitor& visit) {
    VISIT(_buttons, _button, _page);
}

void ScreensGallery::OnStart() {
    engine::Node& node = engine::Instantiate(*_button, _buttons.Get());
    node.Name = "standings";
    auto& button = *node.Get<ui::QuellAnimatedButton>();
    button.Text().SetText("Places");
    button.OnClick.Add(*this, &ScreensGallery::Toggle);
}

void ScreensGallery::Toggle() {
    if (_shown) return engine::Destroy(*_shown);
    engine::Node& page = engine::Instantiate(*_page, &GetNode());
    _shown = page;
    const StandingsState standings = MadeUp();
    auto& banner = *page.Below<banners::BannerFrame>();
    banner.SetButton("tournaments_widget_see_all");
    banner.SetEnd(standings.End);
    banner.Own<BannerArt>().Show(standings, BannerArt::Look::Place);
    page.Below<StandingsCard>()->Fill(standings, _settings);
    page.Below<StandingsList>()->Open(standings.Boards.front(), {.PlacesRisen = 3});
}

}  // namespace tournaments
