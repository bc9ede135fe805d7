#include "tournaments/ui/popups/Samples.h"

#include "core/container/ProjectContext.h"
#include "core/storage/Deed.h"
#include "core/storage/LocalStorage.h"
#include "engine/base/Clock.h"
#include "engine/run/Routine.h"
#include "engine/scene/Scenes.h"
#include "services/avatars/PlayerAvatars.h"
#include "services/features/Feature.h"
#include "tournaments/ui/TournamentScreens.h"
#include "tournaments/ui/popups/TournamentPopups.h"
#include "ui/kit/QuellAnimatedButton.h"

#include <functional>
#include <iterator>
#include <utility>

namespace tournaments {

namespace {

constexpr std::uint32_t Award = 202608161, Kite = 18, Plane = 17;

struct Sample {
    const char* Id;
    PopUpType Type;
    std::vector<WonMedal> Medals = {};
    std::vector<std::uint32_t> Avatars = {};
    PromoForm Form = PromoForm::GradientWithCloseButton;
    const char* WindowId = "";  // the id of the popup's window, if it differs from `Id`
};

const Sample Samples[] = {
    {.Id = "tournaments_finish_awards", .Type = PopUpType::EventEnded, .Medals = {{Award, TrophyType::Gold}}},
    {.Id = "tournaments_finish_all",
        .Type = PopUpType::EventEnded,
        .Medals = {{Award, TrophyType::Gold}, {Award + 3, TrophyType::Copper}},
        .Avatars = {Kite, Plane},
        .WindowId = "tournaments_finish_awards"},
    {.Id = "tournaments_finish_avatar",
        .Type = PopUpType::EventEnded,
        .Avatars = {Kite},
        .WindowId = "tournaments_finish_awards"},
    {.Id = "tournaments_tournament_next_time_pop_up", .Type = PopUpType::EventEnded},
    {.Id = "tournaments_calibration_finished_pop_up", .Type = PopUpType::CalibrationPassed},
    {.Id = "tournaments_promo_popup", .Type = PopUpType::Promo},
    {.Id = "tournaments_promo_gradient",
        .Type = PopUpType::Promo,
        .Form = PromoForm::Gradient,
        .WindowId = "tournaments_promo_popup"},
    {.Id = "tournaments_promo_plain",
        .Type = PopUpType::Promo,
        .Form = PromoForm::Default,
        .WindowId = "tournaments_promo_popup"},
    {.Id = "tournaments_promo_plain_cross",
        .Type = PopUpType::Promo,
        .Form = PromoForm::DefaultWithCloseButton,
        .WindowId = "tournaments_promo_popup"},
};

PopupState StateOf(const Sample& sample, StandingsState standings) {
    PopupState state{sample.Type, std::move(standings), sample.Medals, sample.Avatars};
    auto promo = std::make_shared<PromoLook>();
    promo->Form = sample.Form;
    state.Standings.Look.Promo = promo;
    return state;
}

/// Opens the calibration, or the standings of a player who has won a few levels.
void OpenScreen(TournamentsFacade& tournaments, bool isPlaced) {
    const auto win = [&tournaments](int score) {
        const core::Deed deed(*core::ProjectContext::GetInstance<core::LocalStorage>());
        tournaments.OnLevelCompleted(score);
    };
    engine::Run(tournaments, [&tournaments, win, isPlaced]() -> engine::Routine {
        co_await engine::Until([&] { return tournaments.Standings().IsOn(); });
        if (isPlaced) {
            constexpr int points = 6;
            for (int level = tournaments.Standings().LevelsToGo; level > 0; --level) win(1);
            co_await engine::Until([&] { return tournaments.Standings().Phase == Phase::Running; });
            const StandingsState standings = tournaments.Standings();
            const PlayerRowState* player = standings.Player();
            if (!player || player->Points == 0) win(points);  // a look must not change a real player's points
            co_await engine::Until([&] { return tournaments.Standings().PointsOnTheirWay == 0; });
        }
        // In the gallery no popup covers the tournament's screens, because each popup can be opened there by
        // itself.
        tournaments.TutorialSeen();
        tournaments.Current()->Note(OncePerTournament::IsPromotionShownTotal);
        core::ProjectContext::GetInstance<TournamentScreens>()->Open("open");
    });
}

}  // namespace

void AddSamples(services::Feature& game, TournamentsFacade& tournaments) {
    const auto add =
        [&](const char* id, const char* windowId, std::function<void()> show, double appears = 2.5) {
            const auto open = [&tournaments, show = std::move(show)] {
                services::OnMainScreen([&tournaments, show] {
                    engine::Run(tournaments, [&tournaments, show]() -> engine::Routine {
                        co_await engine::Until(
                            [&] { return tournaments.Standings().Look.Content != nullptr; });
                        show();
                    });
                });
            };
            game.AddScreen({id, open, appears, windowId});
        };
    add(
        "tournaments_calibration", "", [&] { OpenScreen(tournaments, false); }, 4);
    add(
        "tournaments_leaderboards", "", [&] { OpenScreen(tournaments, true); }, 4);
    const bool hasAvatars = core::ProjectContext::GetInstance<services::PlayerAvatars>()->IsEnabled();
    for (const Sample& sample : Samples) {
        const bool isOnlyAvatars = sample.Medals.empty() && !sample.Avatars.empty();
        if (isOnlyAvatars && !hasAvatars) continue;
        add(sample.Id, sample.WindowId, [&] { Show(tournaments, StateOf(sample, tournaments.Standings())); });
    }
    add("tournaments_tutorial_popup", "", [&] { ShowTutorial(tournaments); });
    if (hasAvatars) {
        add("tournaments_avatars_promotion_pop_up", "", [&] {
            ShowAvatarPromotion(tournaments, {.Gift = Kite, .GiftPlaces = 6}, nullptr);
        });
    }
    add("tournaments_change_nickname_popup", "", [&] { ShowNickname(tournaments); });
    add("tournaments_no_internet_pop_up", "", [&] { Tell(tournaments, Trouble::NoInternet); });
    add("tournaments_issue_waiting_results", "", [&] { Tell(tournaments, Trouble::SomethingWrong); });
}

void ShowSample(TournamentsFacade& tournaments, std::size_t number, StandingsState standings) {
    Show(tournaments, StateOf(Samples[number % std::size(Samples)], std::move(standings)));
}

}  // namespace tournaments
