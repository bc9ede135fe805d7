#include "tests/tournaments/TournamentGame.h"

namespace tournaments {
namespace {

struct Tournaments : TournamentGame {
    void Print() {
        const auto state = Standings();
        if (!state.Boards.empty())
            for (const auto& row : state.Boards.front().Rows)
                std::printf("%d %s %d %u %u|", row.Place, row.Name.c_str(), row.Points, row.Avatar, row.Gift);
        std::printf("\n");
        for (auto e : NewEvents())
            if (e.starts_with("tourn") || e.starts_with("game_h")) std::printf("%s\n", e.c_str());
    }
};

TEST_F(Tournaments, AWholeTournament) {
    StartAnew();
    EXPECT_EQ(Told(), "weekend calibration, 3 to go");
    Win(2);
    EXPECT_EQ(Told(), "weekend calibration, 1 to go");
    StartAnew();
    EXPECT_EQ(Told(), "weekend calibration, 1 to go");
    Win();
    EXPECT_EQ(Told(), "weekend running: 0");
    EXPECT_EQ(NextPopUp(), "calibration passed");
    Win(5);
    EXPECT_EQ(Told(), "weekend running: 5");
    Print();
    StartAnew(2 * aDay);
    Print();
    Win(40);
    EXPECT_EQ(Told(), "weekend running: 45");
    Print();
    StartAnew(aDay);
    EXPECT_EQ(Told(), "weekend result: 45");
    EXPECT_EQ(NextPopUp(), "won gold avatar 18");
    EXPECT_EQ(Told(), "midweek running: 0");
    EXPECT_EQ(Medals, (std::map<std::uint32_t, int>{{20260816, 1}}));
    StartAnew();
    EXPECT_EQ(Told(), "midweek running: 0");
    Print();
}

}  // namespace
}  // namespace tournaments
