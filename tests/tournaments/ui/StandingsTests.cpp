#include "tests/tournaments/TournamentGame.h"

#include <cstdlib>

namespace tournaments {
namespace {

struct Standings : TournamentGame {
    void BePlaced() {
        StartAnew();
        Win(3);
    }
    void Look() { ASSERT_TRUE(Facade().TryOpenDeeplink("fletchwork://tournaments")); }
};

TEST_F(Standings, WhoHasRisenSeesTheirRowClimb) {
    BePlaced();
    Win(1, 4);
    Look();
    ASSERT_EQ(Play("wait @tournaments_leaderboards\nwait 4\nback\nwait @main_screen\nwait 1"), "");
    Win(1, 4);
    Look();
    std::string script;
    for (int i = 0; i < 24; ++i) {
        script += "wait 0.12\nshot /tmp/tu/c" + std::to_string(100 + i) + ".png\n";
    }
    ASSERT_EQ(Play(script), "");
}

}  // namespace
}  // namespace tournaments
