#include "tournaments/ui/popups/Samples.h"

#include "core/container/ProjectContext.h"
#include "core/storage/LocalStorage.h"
#include "engine/base/Clock.h"
#include "engine/run/Routine.h"
#include "engine/scene/Scenes.h"
#include "services/avatars/PlayerAvatars.h"
#include "services/features/Feature.h"
#include "services/modes/IGameScreens.h"
#include "tournaments/ui/popups/TournamentPopups.h"
#include "ui/kit/QuellAnimatedButton.h"
#include "ui/windows/UiSceneSettings.h"
#include "ui/windows/WindowsManager.h"

#include <functional>
#include <iterator>
#include <utility>

namespace tournaments {

namespace {

constexpr std::uint32_t Award = 20260816, Kite = 18, Plane = 17;

struct Sample {
    const char* Id;
    PopUpType Type;
    std::vector<WonMedal> Medals = {};
    std::vector<std::uint32_t> Avatars = {};
    PromoForm Form = PromoForm::GradientWithCloseButton;
    const char* WindowId = "";  // where it isn't the same
};

const Sample Samples[] = {
    {.Id = "tournaments_finish_awards",
        .Type = PopUpType::EventEnded,
        .Medals = {{Award, TrophyType::Bronze, 3}}},
    {.Id = "tournaments_finish_all",
        .Type = PopUpType::EventEnded,
        .Medals = {{Award, TrophyType::Gold, 1}, {Award + 1, TrophyType::Copper, 12}},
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
    state.Standings.Forms.Promo = promo;
    const PlayerRowState player{.Place = 12, .Points = 20, .IsPlayer = true};
    if (sample.Type == PopUpType::EventEnded) state.Standings.Boards = {{.Rows = {player}, .PlayerRow = 0}};
    return state;
}

}  // namespace

void AddSamples(services::Feature& game, TournamentsFacade& tournaments) {
    constexpr double appears = 2.5;
    const auto add = [&](const char* id, const char* windowId, std::function<void()> show) {
        const auto open = [&tournaments, show = std::move(show)] {
            tournaments.BeginAtOnce();
            services::SceneHelper::LoadScene(services::ProjectScenes::Menu, [&tournaments, show] {
                services::Screens().OpenMenu();
                engine::Run(tournaments, [&tournaments, show]() -> engine::Routine {
                    co_await engine::Until([&] { return tournaments.Standings().Content != nullptr; });
                    show();
                });
            });
        };
        game.AddScreen({id, open, appears, windowId});
    };
    for (const Sample& sample : Samples) {
        add(sample.Id, sample.WindowId, [&] { Show(tournaments, StateOf(sample, tournaments.Standings())); });
    }
    add("tournaments_tutorial_popup", "", [&] { ShowTutorial(tournaments); });
    add("tournaments_avatars_promotion_pop_up", "", [&] {
        ShowAvatarPromotion(tournaments, {.Gift = Kite, .GiftPlaces = 6}, nullptr);
    });
    add("tournaments_change_nickname_popup", "", [&] { ShowNickname(tournaments); });
    add("tournaments_no_internet_pop_up", "", [&] { Tell(tournaments, Trouble::NoInternet); });
    add("tournaments_issue_waiting_results", "", [&] { Tell(tournaments, Trouble::SomethingWrong); });
}

void ShowSample(TournamentsFacade& tournaments, std::size_t number, StandingsState standings) {
    Show(tournaments, StateOf(Samples[number % std::size(Samples)], std::move(standings)));
}

}  // namespace tournaments
