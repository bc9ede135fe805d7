#include "tests/tournaments/TournamentGame.h"

namespace tournaments {
namespace {

/// What leads the player to the tournament, and where.
struct Screens : TournamentGame {
    void ToMenu() {
        services::SceneHelper::LoadScene(
            services::ProjectScenes::Menu, [] { services::Modes().Current().OpenMainScreen(); });
        ASSERT_EQ(Play("wait @main_screen\nsettle"), "");
    }
    void KnowAll() {
        Facade().TutorialSeen();
        Facade().Note(OncePerTournament::IsPromotionShownTotal);
        while (NextPopUp() != "") {
        }
    }
};

TEST_F(Screens, TheBannerSaysHowItStands) {
    const struct {
        const char* Name;
        double Later;
        int Points;
        const char* Sees;
    } steps[] = {
        {"before the standings", 0, 0, "expect @banner \"Join\""},
        {"the first points", 0, 4, "expect @banner \"Points: 4\"\nexpect @banner \"Join\""},
        {"the end, without a word from the server", 3 * aDay, 0, "expect @banner \"Results\""},
    };
    StartAnew();
    for (const auto& [name, later, points, sees] : steps) {
        SCOPED_TRACE(name);
        if (points > 0) {
            Win(3);
            Win(1, points);
            KnowAll();
        }
        if (later > 0) {
            ASSERT_EQ(Play("offline"), "");
        }
        Pass(later);
        ToMenu();
        EXPECT_EQ(Play(sees), "");
    }
}

}  // namespace
}  // namespace tournaments
