#include "awards/state/LegacyAwards.h"
#include "core/data/ApplicationUtils.h"
#include "core/storage/Backups.h"
#include "engine/scene/Scenes.h"
#include "platform/delivery/ResourcesProvider.h"
#include "platform/native/IQuellAppController.h"
#include "services/modes/LevelListeners.h"
#include "tests/tournaments/TournamentGame.h"
#include "tournaments/server/TournamentPackage.h"
#include "tournaments/state/OldTournaments.h"
#include "tournaments/ui/TournamentCards.h"

namespace tournaments {
namespace {

using services::PopupPlace;

struct Tournaments : TournamentGame {
    /// Through the first levels and their popup.
    void BePlaced() {
        StartAnew();
        Win(3);
        ASSERT_EQ(NextPopup(PopupPlace::WinScreen), "calibration passed");
        ASSERT_EQ(Told(), "weekend running: 0");
    }
    /// Ends the game, and cuts the latest copy of one of its files.
    void DamageLatestCopy(const char* name) {
        const auto file = core::ApplicationUtils::OpsSaveDirectory() / ModuleFolder / name;
        Quit();
        std::filesystem::resize_file(core::Backups::Find(file, 100).Files.back(), 5);
    }
    /// The number of requests to the tournaments' server, without the first `known` requests of all.
    std::ptrdiff_t AskedSince(std::size_t known) const {
        const auto all = Server.Requests();
        return std::count_if(all.begin() + static_cast<std::ptrdiff_t>(known),
            all.end(),
            [](const std::string& request) { return request.find("/tournaments/") != std::string::npos; });
    }
};

TEST_F(Tournaments, EachStepLeadsToTheNextOneAndOutlivesARestart) {
    const struct {
        const char* Name;
        double Later;
        int Wins, Score;
        bool Looks;         // at the standings
        const char* Popup;  // in the menu, after a restart
        const char* Told;
    } steps[] = {
        {"a new player", 0, 0, 1, false, "", "weekend calibration, 3 to go"},
        {"the first levels, whatever they are worth", 0, 2, 0, false, "", "weekend calibration, 1 to go"},
        {"the player is placed", 0, 1, 1, false, "calibration passed", "weekend running: 0"},
        {"points", 0, 4, 1, false, "promo", "weekend running: 4"},
        {"the last day", 2 * OneDay, 3, 30, false, "", "weekend running: 94"},
        {"the end", OneDay, 0, 1, false, "won gold avatar 18", "midweek running: 0"},
        {"the next one", 0, 1, 1, true, "", "midweek running: 1"},
        {"its end, without a place that wins", 4 * OneDay, 0, 1, false, "next time", "weekend running: 0"},
        {"one that they never looked at", 3 * OneDay, 1, 1, false, "promo", "midweek running: 1"},
        {"one in which the player had no point, and one that they missed",
            8 * OneDay,
            0,
            1,
            false,
            "promo",
            "midweek running: 0"},
        {"a point", 0, 1, 1, false, "", "midweek running: 1"},
        {"the end of it, though they never looked at it",
            4 * OneDay,
            0,
            1,
            false,
            "next time",
            "weekend running: 0"},
    };
    StartAnew();
    for (const auto& [name, later, wins, score, looks, popup, told] : steps) {
        SCOPED_TRACE(name);
        StartAnew(1 + later);
        Win(wins, score);
        if (looks) Facade().ScreenSeen();
        StartAnew();
        EXPECT_EQ(NextPopup(), popup);
        EXPECT_EQ(Told(), told);
        StartAnew();
        EXPECT_EQ(Told(), told);
    }
    EXPECT_EQ(Medals(), Texts{"202608161"});
    EXPECT_FALSE(Game->Get<platform::ResourcesProvider>().IsResourceCached("tournaments_midweek"))
        << "what is over takes no room";
}

TEST_F(Tournaments, WonLevelsWaitForTheServerAndCountOnce) {
    const char* const faults[] = {
        "offline",
        "server /tournaments late 100",
        "server /tournaments cut",
        "server /tournaments stalled",
        "server /tournaments wrong",
        "server /tournaments status 200",  // from somebody else
        "server /tournaments status 400",
        "server /tournaments status 502",
        "server /tournaments busy 600",
    };
    BePlaced();
    int points = 0;
    for (const std::string fault : faults) {
        SCOPED_TRACE(fault);
        const std::string before = "weekend running: " + std::to_string(points);
        ASSERT_EQ(Play(fault), "");
        Win(2);
        EXPECT_EQ(Told(), before + " + 2");
        StartAnew();
        ASSERT_EQ(Play(fault), "");
        // A game that starts anew has a network again, so the levels have arrived meanwhile.
        EXPECT_EQ(Told(), fault == "offline" ? "weekend running: 2" : before + " + 2");
        ASSERT_EQ(Play("online\nserver /tournaments fine\nserver /tournaments busy 0"), "");
        Win();
        points += 3;
        EXPECT_EQ(Told(), "weekend running: " + std::to_string(points));
    }
}

TEST_F(Tournaments, WonLevelsCountOnASlowNetwork) {
    BePlaced();
    ASSERT_EQ(Play("server /tournaments late 14.9"), "");  // the longest that the game waits is 15
    StartAnew();
    Win(2);
    EXPECT_EQ(Told(), "weekend running: 2");
    ASSERT_EQ(
        Play("server /tournaments late 0\nserver /tournaments boards 2\nserver /tournaments bare 1"), "");
    Win(1, 9);
    ASSERT_EQ(Standings().Boards.size(), 2u);
    EXPECT_EQ(Standings().Boards[1].Player()->Points, 9) << "the best level, though the server leaves it out";
}

TEST_F(Tournaments, ALevelIsNotSentAgainThoughTheLatestCopyOfTheQueueIsDamaged) {
    BePlaced();
    Win();
    DamageLatestCopy("saved_game_results");
    StartAnew();
    EXPECT_EQ(Told(), "weekend running: 1");
}

TEST_F(Tournaments, TheNextOneComesThoughTheLatestCopyOfTheAnswerIsDamaged) {
    BePlaced();
    Pass(4 * OneDay);
    DamageLatestCopy("tournaments_response");
    StartAnew();
    EXPECT_EQ(Told(), "midweek calibration, 3 to go");
    EXPECT_EQ(engine::Clock().ToLocal(Standings().End).Hour(), 0) << "it ends at the player's midnight";
}

/// Of a tournament in which the player takes no part, the server tells only the id.
TEST_F(Tournaments, OneWithoutThePlayerDoesNotHideTheNextOne) {
    BePlaced();
    const struct {
        const char* Mistake;
        const char* Told;
    } ends[] = {
        {"0", "midweek running: 0"},
        {"2", "weekend calibration, 3 to go"},  // the result never comes, and nobody waits for it
    };
    for (const auto& [mistake, told] : ends) {
        SCOPED_TRACE(mistake);
        ASSERT_EQ(Play(std::string("server /tournaments mistake ") + mistake), "");
        Quit();
        {
            const engine::TestApp app({.Data = Data()});
            core::LocalStorage storage;
            core::SavedRecord<TournamentsResponseData> reply(storage, ModuleFolder, "tournaments_response");
            reply->Running->Info.reset();
            EXPECT_TRUE(reply.Save());
        }
        Restart(4 * OneDay);
        Settle();
        EXPECT_EQ(Told(), told);
    }
}

TEST_F(Tournaments, AMistakeAtTheEndDoesNotCostTheMedal) {
    BePlaced();
    Win(3, 30);
    for (const char* mistake : {"1", "2"}) {  // in the next one, and in the result
        SCOPED_TRACE(mistake);
        ASSERT_EQ(Play(std::string("server /tournaments mistake ") + mistake), "");
        StartAnew(3 * OneDay);
        EXPECT_EQ(NextPopup(), "");
    }
    ASSERT_EQ(Play("server /tournaments mistake 0"), "");
    StartAnew(OneDay / 2);
    EXPECT_EQ(NextPopup(), "won gold avatar 18");
    EXPECT_EQ(Told(), "midweek running: 0");
}

TEST_F(Tournaments, AResultThatNeverComesKeepsTheNextOnesAwayForAWeekOnly) {
    BePlaced();
    ASSERT_EQ(Play("server /tournaments mistake 2"), "");
    StartAnew(4 * OneDay);
    EXPECT_EQ(Told(), "weekend over: 0");
    StartAnew(7 * OneDay);
    EXPECT_EQ(Told(), "midweek calibration, 3 to go");
}

TEST_F(Tournaments, LevelsOfAWholeTripCountForTheTournamentInWhichTheyWereWon) {
    BePlaced();
    ASSERT_EQ(Play("server /tournaments status 502"), "");
    Win(5);
    Pass(3 * OneDay);
    EXPECT_EQ(Told(), "weekend over: 0 + 5");
    Win(2);
    StartAnew();
    EXPECT_EQ(Told(), "weekend over: 0 + 5");
    ASSERT_EQ(Play("server /tournaments fine"), "");
    Pass(6 * 60);  // the game asks again by itself
    EXPECT_EQ(Told(), "weekend result: 5");
    EXPECT_EQ(NextPopup(), "next time");
    EXPECT_EQ(Told(), "midweek running: 2");
}

TEST_F(Tournaments, LevelsWonBeforeTheServerHasToldItsTimeCountForTheirTournament) {
    BePlaced();
    ASSERT_EQ(Play("server /tournaments status 502"), "");
    StartAnew();
    Win(2);
    EXPECT_EQ(Told(), "weekend running: 0 + 2");
    ASSERT_EQ(Play("server /tournaments fine\nserver /tournaments/timestamp status 502"), "");
    StartAnew(3 * OneDay);
    EXPECT_EQ(Told(), "weekend over: 0 + 2") << "the end comes with all levels, or not yet";
    ASSERT_EQ(Play("server /tournaments/timestamp status 200"), "");  // without a time
    StartAnew();
    EXPECT_EQ(Told(), "weekend over: 0 + 2");
    ASSERT_EQ(Play("server /tournaments fine"), "");
    Facade().Refresh();
    Settle();
    EXPECT_EQ(Told(), "weekend result: 2");
}

TEST_F(Tournaments, ADayAfterTheEndLevelsCountByTheDevicesClock) {
    BePlaced();
    ASSERT_EQ(Play("server /tournaments status 502"), "");
    StartAnew();
    Win(2, 40);
    ASSERT_EQ(Play("server /tournaments fine\nserver /tournaments/timestamp status 200"), "");
    StartAnew(4 * OneDay);
    EXPECT_EQ(Told(), "weekend result: 80");
}

TEST_F(Tournaments, LevelsCountForTheirTournamentThoughTheDevicesClockIsDaysAhead) {
    BePlaced();
    ASSERT_EQ(Play("server /tournaments clock -432000\nserver /tournaments status 502"), "");
    StartAnew(5 * OneDay);
    Win(2);
    ASSERT_EQ(Play("server /tournaments fine"), "");
    StartAnew(3 * OneDay);
    EXPECT_EQ(Told(), "weekend result: 2");
}

TEST_F(Tournaments, AMedalIsAnnouncedThoughItsPackageIsMissingAtTheNextStart) {
    const auto losePackages = [this] {
        std::filesystem::remove_all(engine::Paths().Persistent / "wharf_cache");
        ASSERT_EQ(Play("server /cdn status 404"), "");
        StartAnew();
        EXPECT_EQ(NextPopup(), "");
    };
    BePlaced();
    Win(1, 70);
    Pass(3 * OneDay);
    losePackages();
    ASSERT_EQ(Play("server /cdn fine"), "");
    StartAnew();
    EXPECT_EQ(NextPopup(), "won gold avatar 18");

    Win(1, 200);
    Pass(4 * OneDay);
    losePackages();
    StartAnew(2 * OneDay);
    EXPECT_EQ(Medals().size(), 2u);
    ASSERT_EQ(Play("server /cdn fine"), "");
    StartAnew();
    EXPECT_EQ(Told(), "weekend running: 0") << "it doesn't wait for ever";
}

TEST_F(Tournaments, WhatNobodyHasSeenIsStillWon) {
    BePlaced();
    Win(1, 70);
    const struct {
        const char* Name;
        double Later;
        const char* Told;
    } steps[] = {
        {"the popup waits while the player is elsewhere", 3 * OneDay, "weekend result: 70"},
        {"the next end takes its place", 4 * OneDay, "midweek result: 200"},
    };
    for (const auto& [name, later, told] : steps) {
        SCOPED_TRACE(name);
        Pass(later);
        Win(1, 200);
        EXPECT_EQ(Told(), told);
    }
    EXPECT_EQ(Medals(), Texts{"202608161"});

    ASSERT_EQ(Play("server /tournaments status 502"), "");
    StartAnew();
    Win(1, 5);
    const std::size_t known = Server.Requests().size();
    EXPECT_EQ(NextPopup(), "won gold");
    EXPECT_GT(AskedSince(known), 0) << "there may be a new tournament";
    EXPECT_EQ(Told(), "weekend running: 200 + 5") << "also what was won while the result waited";
}

/// Eight levels each evening, for three weeks.
TEST_F(Tournaments, WhoPlaysEachDayWinsMedalsAndHasToEarnTheFirstPlace) {
    StartAnew(9.5 * OneHour);
    Win(3);
    for (int day = 0; day < 21; ++day) {
        Win(1, 8);
        StartAnew(OneDay - 60);
        while (NextPopup() != "") {
        }
    }
    const Texts medals = Medals();
    EXPECT_EQ(medals.size(), 6u) << "one for each tournament";
    EXPECT_LE(std::ranges::count_if(medals, [](const auto& medal) { return medal.ends_with("1"); }), 1);
}

TEST_F(Tournaments, EachPlaceHasItsMetal) {
    BePlaced();
    Texts told;
    for (const char* rivals : {"0", "1", "2", "9"}) {
        ASSERT_EQ(Play(std::string("server /tournaments rivals ") + rivals), "");
        Win(1, 1);
        StartAnew(3.5 * OneDay);
        told.push_back(NextPopup());
    }
    EXPECT_EQ(told, (Texts{"won gold avatar 18", "won silver", "won bronze avatar 19", "won copper"}));
    EXPECT_EQ(Medals(), (Texts{"202608161", "202608202", "202608233", "202608274"}));
}

/// Whatever it says, and though a screen asks again with each answer: the first ten at once, then two a
/// minute.
TEST_F(Tournaments, NoServerIsAskedAllTheTime) {
    const struct {
        const char* Name;
        const char* Lie;
        const char* Told;  // after an hour with it, and a level
    } lies[] = {
        {"none", "", "weekend running: 1"},
        {"no standings", "server /tournaments bare 1", "weekend running: 2"},
        {"milliseconds", "server /tournaments milliseconds 1", "weekend running: 2 + 1"},
        {"no time", "server /tournaments/timestamp status 404", "weekend running: 4"},
        {"come again at once", "server /tournaments busy 1", "weekend running: 4 + 1"},
        {"out of order", "server /tournaments status 502", "weekend running: 4 + 2"},
        {"nonsense", "server /tournaments wrong", "weekend running: 4 + 3"},
    };
    const auto beFine = [this] {
        return Play("server /tournaments fine\nserver /tournaments bare 0\nserver /tournaments busy 0\n"
                    "server /tournaments milliseconds 0");
    };
    const auto askedInAnHour = [this] {
        const std::size_t known = Server.Requests().size();
        for (int minute = 0; minute < 60; minute += 2) Pass(120);
        return AskedSince(known);
    };
    BePlaced();
    for (const auto& [name, lie, told] : lies) {
        SCOPED_TRACE(name);
        ASSERT_EQ(beFine(), "");
        ASSERT_EQ(Play(lie), "");
        StartAnew();
        {
            engine::Tracked screen;
            Facade().Refreshed.Add(screen, [this](bool) { Facade().Refresh(); });
            Facade().Refresh();
            EXPECT_LT(askedInAnHour(), 10 + 2 * 60 + 10) << "the time is asked for, too";
        }
        Win();
        EXPECT_EQ(Told(), told);
    }
    ASSERT_EQ(beFine(), "");
    Pass(60);
    EXPECT_LT(askedInAnHour(), 4) << "nobody asks any more";
}

TEST_F(Tournaments, AServerThatForgetsBeginsAnew) {
    BePlaced();
    Win(2);
    ASSERT_EQ(Play("server /tournaments forgets 1"), "");
    Win();
    // It has forgotten the player's time zone, too, and in the west it is still Thursday.
    EXPECT_EQ(Told(), "midweek calibration, 2 to go");
    ASSERT_EQ(Play("server /tournaments forgets 0"), "");
    Win(3);
    EXPECT_EQ(Told(), "midweek running: 1");

    Pass(OneHour);
    EXPECT_EQ(NextPopup(), "next time");
    EXPECT_EQ(Told(), "weekend running: 0");
    EXPECT_EQ(engine::Clock().ToLocal(Standings().End).Hour(), 0) << "it ends at the player's midnight again";
}

/// The weekend's tournament ends while it is still Sunday there, as on the day on which summer time ends.
TEST_F(Tournaments, TheNextOneWaitsForMidnightAfterAJourneyWest) {
    BePlaced();
    Win(1, 70);
    Game->App.Time().Offset = engine::Duration::Hours(-8);
    Pass(2.6 * OneDay);
    EXPECT_EQ(NextPopup(), "won gold avatar 18");
    EXPECT_EQ(Told(), "midweek pending: 0");
    Pass(OneDay);
    EXPECT_EQ(Told(), "midweek running: 0");
    EXPECT_EQ(NextPopup(), "promo");
}

TEST_F(Tournaments, WhoDeletesTheirDataOrIsAnotherPlayerBeginsAnew) {
    BePlaced();
    Win(2);
    Server.SetFaults("/tournaments/2.0", {{.Seconds = 1}});
    Facade().Refresh();
    ASSERT_EQ(Play("wait 0.5"), "");  // the answer is still on its way
    Game->Get<core::LocalStorage>().RemoveUserData();
    Settle();
    EXPECT_EQ(Told(), "weekend calibration, 3 to go");
    Win(4);
    ASSERT_EQ(Play("server /cdn status 404"), "");
    StartAnew();
    EXPECT_EQ(Told(), "weekend running: 1") << "its package is still there";
    ASSERT_EQ(Play("server /cdn fine"), "");

    ASSERT_EQ(Play("offline"), "");
    Win(2);
    Facade().Current()->ScreenSeen();
    Game->Get<platform::IQuellAppController>().SetVuid("another");
    Server.SetFaults("/tournaments/2.0", {{.Status = 502}});  // only for the first player's levels
    StartAnew();
    EXPECT_EQ(Told(), "weekend calibration, 3 to go");
    EXPECT_FALSE(Standings().IsVisited) << "by this player";
    ASSERT_EQ(Play("background 2h\nsettle"), "");
    const core::SavedRecord<TournamentsSavedGameResultsData> waiting(
        Game->Get<core::LocalStorage>(), ModuleFolder, "saved_game_results");
    EXPECT_TRUE(waiting->GameResults.empty()) << "the first player's levels were delivered, too";
}

TEST_F(Tournaments, ASilentOneCountsWithoutBeingSeen) {
    StartAnew();
    ASSERT_EQ(Play("server /tournaments silent 1"), "");
    Win(5);
    EXPECT_EQ(Told(), " none");
    EXPECT_FALSE(Facade().HasActiveAndVisibleTournament());
    EXPECT_EQ(NextPopup(), "");
    ASSERT_EQ(Play("server /tournaments silent 0"), "");
    Win();
    EXPECT_EQ(Told(), "weekend running: 3");
}

TEST_F(Tournaments, WithoutItsPackageNothingIsShownAndAllIsCounted) {
    Server.SetFaults("/cdn", {{.Status = 404}}, true);
    StartAnew();
    EXPECT_EQ(Told(), " none");
    Win(2);
    ASSERT_EQ(Play("server /cdn fine"), "");
    StartAnew();
    EXPECT_EQ(Told(), "weekend calibration, 1 to go");
    ASSERT_EQ(Play("server /cdn status 404\nserver /tournaments package midweek"), "");
    Win();
    EXPECT_EQ(Told(), "midweek running: 0") << "the first package is still there";

    const std::filesystem::path cache = engine::Paths().Persistent / "wharf_cache";
    for (const std::string ending : {"", ".vbm"}) {
        std::filesystem::copy_file(cache / ("core_levels" + ending),
            cache / ("tournaments_midweek" + ending),
            std::filesystem::copy_options::overwrite_existing);
    }
    ASSERT_EQ(Play("server /cdn fine"), "");
    StartAnew();
    EXPECT_EQ(Told(), "midweek running: 0") << "the cached package was broken, and is mended by now";
    NewEvents();

    TournamentPackage package(Game->Get<core::LocalStorage>());
    package.Use("core_levels", "weekend", [] {});  // there, and no package at all
    Settle();
    EXPECT_EQ(package.Now(), TournamentPackage::State::Broken);
    EXPECT_EQ(std::ranges::count(NewEvents(),
                  "tournaments_content_error id=\"weekend\" module_ver=\"2.6.0\" content=\"resources\""),
        2)
        << "the cached one, and the one that the makers have now";

    TournamentPackage nameless(Game->Get<core::LocalStorage>());
    nameless.Use("", "weekend", [] {});
    Settle();
    EXPECT_EQ(nameless.Now(), TournamentPackage::State::Missing) << "nobody has named one";
}

TEST_F(Tournaments, TheLogHearsHowItWent) {
    const auto told = [this] {
        Texts events;
        for (std::string& event : NewEvents()) {
            if (!event.starts_with("tournaments_")) continue;
            const std::string version = " module_ver=\"2.6.0\"";
            if (const auto at = event.find(version); at != std::string::npos) event.erase(at, version.size());
            events.push_back(event);
        }
        return events;
    };
    StartAnew();
    TournamentCards cards(Facade(), [](CardKind) {});
    const auto card = [&cards](int position) {
        auto data = cards.GetWidgetsData(gameplay::GameMode::Default);
        *data.front().Position = position;
        return data.front();
    };
    card(1).Shown();
    Win(3);
    EXPECT_EQ(told(),
        (Texts{"tournaments_new id=\"weekend\" state=\"active\"",
            "tournaments_widget id=\"weekend\" type=\"promo\" place_best=\"\" place_sum=\"\" "
            "state=\"calibraion\" position=\"1\"",
            "tournaments_calibration_finish id=\"weekend\" loc=3 skill_group=0 time_zone=11"}));
    Win(1, 99);
    card(2).Button->Click();
    StartAnew(3 * OneDay);
    StartAnew();
    EXPECT_EQ(told(),
        (Texts{"tournaments_widget_action id=\"weekend\" type=\"progress\" place_best=\"\" place_sum=\"1\" "
               "state=\"active\" position=\"2\" action=\"open\"",
            "tournaments_finish id=\"weekend\" award_sum=\"gold\" place_sum=\"1\" award_best=\"\" "
            "place_best=\"\""}));

    // The player takes no part in the next one. It ends without a popup, and without a fault.
    EXPECT_EQ(NextPopup(), "won gold avatar 18");
    StartAnew(4 * OneDay);
    for (const std::string& event : NewEvents()) EXPECT_FALSE(event.starts_with("game_handled")) << event;
}

// ---- For other features, and other builds of the game

TEST_F(Tournaments, OtherFeaturesHearHowThePlayerFares) {
    const engine::Tracked feature;
    Texts heard;
    const auto listen = [&] {
        auto& tournaments = Game->Get<services::ITournamentsFacade>();
        tournaments.OnBecameTournamentParticipant.Add(
            feature, [&](const std::string& id) { heard.push_back("takes part in " + id); });
        tournaments.OnTournamentFinished.Add(feature, [&](const std::string& id, int place) {
            heard.push_back(id + " is over: " + std::to_string(place));
        });
        tournaments.UserChanged.Add(feature, [&] { heard.emplace_back("signed out"); });
        Facade().ApplyReward.Add(feature, [&](const awards::AwardEvent& medal) {
            EXPECT_EQ(medal.EventType, awards::AwardEventType::Tournaments);
            EXPECT_EQ(medal.State, std::int32_t(awards::AwardState::Accepted));
            heard.push_back(medal.Id + " " + std::to_string(medal.AwardId) + " " +
                            std::to_string(medal.ReceivedTimestamp));
        });
    };
    BePlaced();
    listen();
    EXPECT_EQ(heard, Texts{});
    Win(2, 70);
    StartAnew();
    listen();
    Win();
    EXPECT_EQ(std::exchange(heard, {}), Texts{"takes part in weekend-20260816"});
    Pass(3 * OneDay);
    StartAnew();
    listen();
    EXPECT_EQ(std::exchange(heard, {}), Texts{"weekend-20260816 is over: 0"});
    EXPECT_EQ(NextPopup(), "won gold avatar 18");
    EXPECT_EQ(std::exchange(heard, {}), Texts{"gold-20260816 202608161 20260817000000"});
    Game->Get<core::LocalStorage>().RemoveUserData();
    Settle();
    EXPECT_EQ(heard, Texts{"signed out"});
}

TEST_F(Tournaments, AModeSaysWhatItsLevelsAreWorth) {
    BePlaced();
    const gameplay::CoreGameData level(nullptr);
    const struct {
        const char* Name;
        std::optional<int> Score;
        const char* Told;
    } wins[] = {
        {"a level of a mode that knows nothing of it", std::nullopt, "weekend running: 1"},
        {"a hard one", 5, "weekend running: 6"},
        {"one for practice", 0, "weekend running: 6"},
        {"the next usual one", std::nullopt, "weekend running: 7"},
    };
    for (const auto& [name, score, told] : wins) {
        SCOPED_TRACE(name);
        const auto& listeners = Game->Get<services::LevelListeners>();
        listeners.Tell([&](auto& each) { each.OnLevelStarted(level); });
        {
            const core::Deed win(Game->Get<core::LocalStorage>());
            if (score) Game->Get<services::ITournamentsFacade>().OnLevelCompleted(*score);
            listeners.Tell([&](auto& each) { each.OnLevelWon(level); });
        }
        Pass(60);
        EXPECT_EQ(Told(), told);
    }
}

TEST_F(Tournaments, TheServerKnowsThePlayersGroup) {
    const auto known = [this] {
        NewEvents();
        Facade().SetNickname("Me");  // is reported with the group that the server has told
        const std::string event = NewEvents().back();
        return event.substr(event.find("skill_group"));
    };
    BePlaced();
    EXPECT_EQ(known(), "skill_group=0 time_zone=11");
    Facade().SetScoreGroup(4);
    Win();
    EXPECT_EQ(known(), "skill_group=4 time_zone=11");
    StartAnew();
    Win();
    EXPECT_EQ(known(), "skill_group=4 time_zone=11");

    Facade().SetScoreGroup(4);
    ASSERT_EQ(Play("server /tournaments forgets 1"), "");
    Win();
    ASSERT_EQ(Play("server /tournaments forgets 0"), "");
    Win();
    EXPECT_EQ(known().substr(0, 13), "skill_group=4") << "it is told again";
}

TEST_F(Tournaments, AGameHandsOverTheTournamentsThatItHadItself) {
    BePlaced();
    GameTournaments game{.IsTutorialPopUpShown = true,
        .SavedUserToken = Game->Get<platform::IQuellAppController>().Vuid(),
        .SavedTournament = Standings().Id,
        .SavedTournamentProgress = TournamentsEventProgressData{.VisitedTournamentScreen = true}};
    const std::int64_t now = engine::Clock().UtcNow().ToUnix();
    game.SavedGames.GameResults = {{1, game.SavedUserToken, {{now, 5}, true}}, {2, "", {{now, 7}, true}}};
    Quit();
    {
        const engine::TestApp app({.Data = Data()});
        core::LocalStorage storage;
        MigrateToTournamentsModule(std::move(game), storage);
        storage.Finish();
    }
    StartAnew();
    EXPECT_EQ(Told(), "weekend running: 5") << "a level without a player doesn't count";
    EXPECT_TRUE(Facade().HasSeenTutorial());
    EXPECT_TRUE(Standings().IsVisited);

    // The next one has no progress here yet, but may have some there.
    Texts asked;
    Facade().LegacyProgressGetter = [&](const std::string& tournament) {
        asked.push_back(tournament);
        return TournamentsEventProgressData{.SeenPlayerRanks = {3}, .VisitedTournamentScreen = true};
    };
    Pass(3 * OneDay);
    EXPECT_EQ(NextPopup(), "next time");
    EXPECT_EQ(asked, Texts{"midweek-20260820"});
    EXPECT_TRUE(Standings().IsVisited);
    EXPECT_EQ(Standings().Boards.front().SeenPlace, 4);
}

// ---- In the menu

TEST_F(Tournaments, PopupsComeInTheirTurnWhereTheyBelong) {
    StartAnew();
    Game->Answer(platform::AndroidModule::Config, R"({"config":{"rate_us_impression":"3"}})");
    for (int level = 0; level < 3; ++level) {
        ASSERT_EQ(Play("wait @game_window\nwait 4\nsolve\nwait @buttons/main\nwait 3"), "");
        if (level == 2) break;
        ASSERT_EQ(Play("gone @native_screen\ntap @buttons/next"), "");
    }
    ASSERT_EQ(Play("tap @native_screen/card/first\nwait 1"), "")
        << "the device's question lies above the rest";
    ASSERT_EQ(Play("expect @panel/title \"You’re in!\"\ntap @panel/buttons/first\nsettle"), "")
        << "the third level has placed the player";
    ASSERT_EQ(Play("tap @buttons/main\nwait @main_screen\nsettle\ngone @promo_popup"), "")
        << "one popup after the other would be too much";
    Win(1);
    EXPECT_EQ(Play("expect @promo_popup"), "");
}

TEST_F(Tournaments, ADeeplinkOpensWhatThereIs) {
    StartAnew();
    Facade().TutorialSeen();
    ASSERT_EQ(Play("offline"), "");
    // The link has started the game, so there is no menu yet.
    const auto start = [this] { EXPECT_TRUE(OpenDeeplink()); };
    services::SceneHelper::LoadScene(services::ProjectScenes::Menu, start);
    EXPECT_EQ(Play("settle\ntap @panel/buttons/first\nsettle\nexpect @main_screen\nonline"), "");
    services::SceneHelper::LoadScene(services::ProjectScenes::Menu, start);
    EXPECT_EQ(Play("settle\nexpect @tournaments_calibration\nback\nwait @main_screen\nsettle\n"
                   "tap @tournament_banner\nsettle\nexpect @tournaments_calibration"),
        "");
    const struct {
        const char* Link;
        bool IsOpened;
    } cases[] = {
        {"Fletchwork://Tournaments?Source=Push", true},
        {"fletchwork://universal?x", true},
        {"fletchwork://tournaments/", false},
        {"fletchwork://awards", false},
        {"fletchwork://tournaments?a=1&A=2", false},  // nobody knows which is meant
        {"https://tournaments", false},
    };
    for (const auto& [link, isOpened] : cases) {
        SCOPED_TRACE(link);
        ToMenu();
        EXPECT_EQ(OpenDeeplink(link), isOpened);
        EXPECT_EQ(Play(isOpened ? "wait @tournaments_calibration\nsettle"
                                : "settle\ngone @tournaments_calibration"),
            "");
    }
    ToMenu();
    EXPECT_TRUE(OpenDeeplink());
    EXPECT_EQ(Play("settle\ntap @help\nsettle\nexpect @panel/dots"), "");
    EXPECT_TRUE(OpenDeeplink());
    EXPECT_EQ(Play("settle\nexpect @panel/dots"), "") << "the player was reading the tutorial";
}

}  // namespace
}  // namespace tournaments
