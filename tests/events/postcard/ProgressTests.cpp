#include "engine/data/ValueText.h"
#include "engine/scene/Scenes.h"
#include "events/postcard/PostcardEvent.h"
#include "events/postcard/PostcardProgress.h"
#include "services/modes/IGameScreens.h"
#include "tests/events/EventKindTest.h"
#include "ui/kit/Pager.h"

namespace events::postcard {

namespace {

class PostcardEventTest : public EventKindTest<PostcardProgress> {
protected:
    PostcardEventTest() : EventKindTest(PostcardInfo(), "sea_mail") {}

    /// Cells of the present card, which count from 1.
    void Win(const std::vector<std::size_t>& cells) {
        const std::size_t card = Progress().Position().Stage;
        for (const std::size_t cell : cells) {
            const auto level = Progress().Level({card, cell - 1});
            ASSERT_TRUE(level) << cell;
            Progress().ApplyWatchedStep();  // the player has seen what the last one gave
            Event().OnLevel(LevelMoment::Won, *level, 30);
        }
    }
    void WinCard() {
        const std::size_t card = Progress().Position().Stage;
        const auto open = [&] { return Progress().State().Cards[card].FirstOpen(); };
        while (open() && !HasFatalFailure()) Win({*open() + 1});
    }
    /// "2/3 4 award501 hints": the card, how many of its levels are won, and what the screen has to tell.
    std::string Now() {
        const EventPosition position = Progress().Position();
        const UnseenStep step = Progress().Unseen();
        return std::to_string(position.Stage + 1) + "/" + std::to_string(position.Stages) + " " +
               std::to_string(Progress().State().Cards[position.Stage].Won()) +
               (position.IsComplete ? " complete" : "") + (step.IsStageChange ? " stage" : "") +
               (step.Award ? " award" + std::to_string(*step.Award) : "") +
               (step.Rewards.empty() ? "" : " hints");
    }
};

}  // namespace

TEST_F(PostcardEventTest, CellsAreWonInAnyOrderAndWhatTheyGiveIsThereAtOnce) {
    _levels.Set("postcard_balance", {9, 16, 9}, 3);
    Begin();
    EXPECT_EQ(Now(), "1/3 0");
    const auto hints = Game->Get<gameplay::GameProfileManager>().HintsCount();
    const struct {
        const char* Name;
        std::function<void()> Play;
        const char* Then;
    } cases[] = {
        {"the last cell first", [this] { Win({9}); }, "1/3 1"},
        {"a gift on the way",
            [this] {
                Win({2, 5});
            },
            "1/3 3 hints"},
        {"a full card", [this] { WinCard(); }, "2/3 0 stage award501"},
        {"a larger one", [this] { WinCard(); }, "3/3 0 stage award502"},
        {"all of them", [this] { WinCard(); }, "3/3 9 complete award503"},
    };
    for (const auto& [name, play, then] : cases) {
        SCOPED_TRACE(name);
        play();
        EXPECT_EQ(Now(), then);
        EXPECT_TRUE(Progress().JustWon());
        Begin();  // also after the game was closed before anybody saw it
        EXPECT_EQ(Now(), then);
    }
    EXPECT_EQ(Game->Get<gameplay::GameProfileManager>().HintsCount(), hints + 2);
    EXPECT_EQ(Event().FinishReason(), FinishReason::Complete);
    Progress().ApplyWatchedStep();
    EXPECT_EQ(Now(), "3/3 9 complete");
}

TEST_F(PostcardEventTest, AFullCardGetsItsStampThenTheNextOneComes) {
    _levels.Set("postcard_balance", {9, 9, 9});
    Begin();
    Event().ScreenOpened();  // the player knows the tutorial
    WinCard();
    ASSERT_TRUE(Progress().OpenScreen({}));
    EXPECT_EQ(Play("wait 0.5\nexpect @cell_9\ngone @stamp\nexpect @counter \"8/9\"\nwait @panel/buttons\n"
                   "expect @stamp\nexpect @counter \"9/9\"\nsettle\ntap @panel/buttons/first\nsettle\n"
                   "expect @play \"Level 10\"\ndrag 300 400 100 400\nsettle\ntap @play \"Back to my card\"\n"
                   "settle\nexpect @play \"Level 10\""),
        "");
    services::Screens().OpenMenu();
    Settle();

    WinCard();
    WinCard();
    ASSERT_TRUE(Progress().OpenScreen({}));
    EXPECT_EQ(Play("wait @panel/buttons\nsettle\ntap @panel/buttons/first\nsettle\n"
                   "tap @play \"Next card\"\nsettle\nexpect @play \"Next card\""),
        "");
    EXPECT_EQ(engine::FindFirst<ui::Pager>()->CurrentPage(), 0) << "the first one follows the last one";
}

TEST_F(PostcardEventTest, TheLogNamesAllThatALevelGave) {
    _levels.Set("postcard_balance", {9}, 9);
    Begin();
    NewEvents();
    WinCard();
    const auto log = NewEvents();
    const auto claim = std::ranges::find_if(
        log, [](const std::string& event) { return event.starts_with("lo_reward_claim"); });
    ASSERT_NE(claim, log.end());
    EXPECT_NE(claim->find(R"(message="award:501,Hints:2")"), claim->npos) << *claim;
}

TEST_F(PostcardEventTest, TheLogTellsBytesThatAreNoBalanceFromOneThatIsWrong) {
    const struct {
        std::function<void()> Spoil;
        const char* Told;
    } cases[] = {
        {[this] { _levels.Break("postcard_balance"); }, R"(reason="parse_error" object="ev_7_levels_4")"},
        {[this] { _levels.Put("postcard_balance", core::WriteRecord(StagesBalance{}).ValueOr("")); },
            R"(object="package_levels_4")"},
    };
    for (const auto& [spoil, told] : cases) {
        SCOPED_TRACE(told);
        _levels.Set("postcard_balance", {9});
        spoil();
        Begin();
        EXPECT_EQ(std::ranges::count_if(NewEvents(),
                      [&told = told](const std::string& event) { return event.find(told) != event.npos; }),
            1);
    }
}

TEST_F(PostcardEventTest, AWonLevelCountsOnce) {
    _levels.Set("postcard_balance", {9});
    Begin();
    const EventPlayRequest level = *Progress().Level({0, 4});
    NewEvents();
    for (int i = 0; i < 2; ++i) Event().OnLevel(LevelMoment::Won, level, 30);
    EXPECT_NE(engine::Join(NewEvents(), "\n").find(R"(loc="2, 2")"), std::string::npos);
    Event().OnLevel(LevelMoment::Lost, level, 30);
    EXPECT_EQ(Now(), "1/1 1");
    EXPECT_FALSE(Progress().Level({0, 4}));
}

TEST_F(PostcardEventTest, ALevelMayComeAgain) {
    const auto setCards = [this](int differentLevels) {
        StagesBalance balance;
        for (std::uint32_t card = 0; card < 2; ++card) {
            auto& levels = balance.Stages.emplace_back().Levels;
            for (int i = 0; i < 9; ++i)
                levels.push_back({.LevelId = "again" + std::to_string(i % differentLevels)});
            balance.Awards.push_back({.AwardValue = card, .Level = 9 * (card + 1)});
        }
        _levels.Put("postcard_balance", core::WriteRecord(balance).ValueOr(""));
    };
    setCards(9);
    Begin();
    Event().OnLevel(LevelMoment::Moved, *Progress().Level({0, 0}), 0);
    Win({2, 3, 4, 5, 6, 7, 8, 9});
    setCards(8);
    Begin();
    EXPECT_EQ(Now(), "2/2 0 stage award501") << "the first level is also in the last cell now, which was won";
    Win({9});
    EXPECT_EQ(Now(), "2/2 2") << "the card has this level twice";
    Begin();
    WinCard();
    EXPECT_EQ(Now(), "2/2 9 complete award502");
}

TEST_F(PostcardEventTest, AnotherBalanceKeepsWhatWasWon) {
    const struct {
        const char* Name;
        std::vector<std::uint32_t> Cards;
        bool IsTaken;
    } cases[] = {
        {"a larger card", {16, 9}, true},
        {"the next card is larger", {9, 16}, true},
        {"another number of cards while it runs", {9}, false},
        {"a card that is no square", {9, 12}, false},
    };
    for (const auto& [name, cards, isTaken] : cases) {
        SCOPED_TRACE(name);
        _levels.Set("postcard_balance", {9, 9});
        Begin();
        Win({1, 2, 3, 4, 5, 6, 7, 8});
        Progress().ApplyWatchedStep();
        _levels.Set("postcard_balance", cards);
        Begin();
        EXPECT_EQ(Progress().State().Cards.size(), isTaken ? 2u : 0u);
        EXPECT_EQ(Progress().Position().LevelsWon, 8u);
        Game->Get<core::LocalStorage>().RemoveUserData();
    }
}

/// The cards have the same levels as before, but others of them.
TEST_F(PostcardEventTest, CardsMayTakeLevelsFromEachOther) {
    _levels.Set("postcard_balance", {16, 9});
    Begin();
    Win({1, 2, 3, 4, 5, 6, 7, 8, 9, 10});
    _levels.Set("postcard_balance", {9, 16});
    Begin();
    EXPECT_EQ(Now(), "2/2 0 stage award501");
    Win({1, 2});
    EXPECT_EQ(Now(), "2/2 2");
    _levels.Set("postcard_balance", {16, 9});  // what was won lies on the first card now
    Begin();
    EXPECT_EQ(Now(), "2/2 2");
}

/// A broken package is downloaded again while the game runs, perhaps between a win and the event's screen.
TEST_F(PostcardEventTest, TheCellThatWasJustWonMayBeGone) {
    _levels.Set("postcard_balance", {16});
    Begin();
    Win({16});
    _levels.Set("postcard_balance", {9});
    EXPECT_TRUE(Progress().Use(_levels, 0));
    EXPECT_FALSE(Progress().JustWon());
}

TEST_F(PostcardEventTest, BegunLevelsKeepHowFarTheyCame) {
    _levels.Set("postcard_balance", {9});
    Begin();
    EventPlayRequest level = *Progress().Level({0, 7});
    for (const auto& [told, kept] : {std::pair{0.4f, 0.4f}, {1.7f, 1.0f}, {-0.2f, 0.0f}, {0.7f, 0.7f}}) {
        level.Progress = told;
        Event().OnLevel(LevelMoment::Moved, level, 0);
        EXPECT_EQ(Progress().State().Cards[0].Cells[7].Progress, kept);
    }
    Begin();
    EXPECT_EQ(Progress().Level({0, 7})->Progress, 0.7f);
    Event().OnLevel(LevelMoment::Lost, level, 9);
    EXPECT_EQ(Progress().State().Cards[0].Cells[7].Progress, 0);
}

}  // namespace events::postcard
