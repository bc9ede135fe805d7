#include "awards/AwardsFacade.h"
#include "awards/Reports.h"
#include "awards/ui/AwardShelf.h"
#include "awards/ui/AwardsPane.h"
#include "awards/ui/AwardsTab.h"
#include "awards/ui/Shelves.h"
#include "core/data/ApplicationUtils.h"
#include "core/data/StoredPrefsDataProvider.h"
#include "core/localization/Mirroring.h"
#include "core/runtime/DateNumbers.h"
#include "core/storage/Backups.h"
#include "engine/base/Format.h"
#include "engine/debug/Player.h"
#include "engine/net/Reachability.h"
#include "engine/scene/Scenes.h"
#include "platform/native/IQuellAppController.h"
#include "servers/AwardBook.h"
#include "services/avatars/PlayerAvatars.h"
#include "services/features/NewsCounts.h"
#include "services/features/ScreensToOpen.h"
#include "tests/FeatureTest.h"

#include <algorithm>
#include <filesystem>
#include <fstream>

namespace awards {
namespace {

using Texts = std::vector<std::string>;

struct Awards : FeatureTest {
    /// The daily challenge has cups of its own.
    Awards() {
        Assets = _assets.Path();
        Author("dailychallenge/settings.xml", "");
    }

    /// Until the awards and their catalog are there: they need to know who plays.
    void Begin(engine::TestApp::Options device = {}) {
        Start(device);
        ASSERT_EQ(Play("wait 0.5\nsettle"), "");
    }
    void BeginAgain() {
        Restart();
        ASSERT_EQ(Play("wait 3\nsettle"), "");
    }
    /// With this catalog on the disk, and no server.
    void BeginWith(const AwardsCatalogResponseModel& catalog) {
        Server.SetFaults("/awards", {{.Status = 404}}, true);
        Begin();
        ASSERT_TRUE(engine::Files().Write(
            core::ApplicationUtils::OpsResources() / Folder / "Catalog", *core::WriteRecord(catalog)));
        BeginAgain();
    }

    /// Files that stand before the game's own.
    void Author(const std::string& name, const std::string& text) {
        const auto file = engine::Path(_assets.Path()) / name;
        std::filesystem::create_directories(file.parent_path());
        std::ofstream(file) << text;
    }
    AwardsManager& Manager() { return Game->Get<AwardsManager>(); }
    const AwardChallengeModel& Cup(std::uint32_t id) {
        return *std::ranges::find(Manager().Data().ChallengeModels, id, &Award::Id);
    }
    /// What a game before 2.0.0 left behind.
    static void Keep(const AwardsManagerData& old) {
        core::StoredPrefsDataProvider values;
        values.SetValue("AwardsManager.Data", old);
        values.ForceSave();
    }
    void OpenShelves() {
        Game->Get<services::ScreensToOpen>().Find("awards_screen")->Open();
        ASSERT_EQ(Play("wait @awards\nsettle"), "");
    }
    /// Names of what stands on the shelves; a star marks what is new.
    enum Tab { Challenges, Events };
    static Texts Seen(Tab tab) {
        Texts seen;
        const auto tabs = engine::Scenes().Top().AllBelow<AwardsTab>();  // without cups there is one
        const AwardsTab& shown = tab == Events ? *tabs.back() : *tabs.front();
        for (AwardCell* cell : shown.GetNode().AllBelow<AwardCell>()) {
            if (!cell->GetNode().ActiveInTree()) continue;
            const bool isNew = cell->GetNode().Find("new")->Active();
            seen.push_back(cell->Award().Title + (isNew ? "*" : ""));
        }
        return seen;
    }
    int Count(std::string_view request) {
        return static_cast<int>(std::ranges::count(Server.Requests(), request));
    }
    static constexpr auto post = "POST /awards/api/v2/awards", catalog = "POST /awards/api/v1/awards";

private:
    TempFolder _assets;
};

TEST_F(Awards, ACupIsWonOnceAndIsNewOnlyToWhoSawItFill) {
    struct Days {
        int Done, Needed;
    };
    const struct {
        const char* Name;
        std::vector<Days> Said;
        AwardState State;
        int Done, News;
    } cases[] = {
        {"claimed alone", {}, AwardState::Locked, 0, 0},
        {"on its way", {{5, 31}}, AwardState::Locked, 5, 0},
        {"filled before the player's eyes", {{30, 31}, {31, 31}}, AwardState::Accepted, 31, 1},
        {"full at once, from an earlier game", {{31, 31}}, AwardState::Accepted, 31, 0},
        {"won stays won", {{30, 31}, {31, 31}, {0, 31}}, AwardState::Accepted, 31, 1},
        {"a month without days", {{0, 0}}, AwardState::Locked, 0, 0},
    };
    Server.SetFaults("/awards/api/v2", {{.Status = 404}}, true);  // all of them are the same player
    int month = 0;
    for (const auto& [name, said, state, done, news] : cases) {
        SCOPED_TRACE(name);
        const auto cup = AwardsManager::CupOf(2026, ++month);
        Begin({.Data = Data() + "/" + name});
        Manager().SetCup(cup, 31, 31);
        Manager().Claim(0, AwardType::Challenge);
        EXPECT_TRUE(Manager().Cups().empty()) << "it wasn't claimed";
        Manager().Claim(cup, AwardType::Challenge);
        for (const Days& days : said) Manager().SetCup(cup, days.Done, days.Needed);
        Game->App.Run(1);
        ASSERT_EQ(Manager().Cups().size(), 1u);
        EXPECT_EQ(Cup(cup).State, state);
        EXPECT_EQ(Cup(cup).CurrentValue, done);
        EXPECT_EQ(Manager().Pending().awards.size(), state == AwardState::Accepted) << "for the profile";
        EXPECT_EQ(Game->Get<services::NewsCounts>().Of("awards"), news);
        BeginAgain();
        EXPECT_EQ(Cup(cup).CurrentValue, done) << "after a restart";
    }
}

TEST_F(Awards, WhatIsClaimedTwiceOfflineReachesTheProfileOnceAndIsNewOnce) {
    constexpr auto medal = AwardsManager::MedalOf(2026, 8, 13, 2);
    Begin();
    ASSERT_EQ(Play("offline\nwait 3"), "");
    for (int i = 0; i < 2; ++i) Manager().Claim(medal, AwardType::Event, MedalSubType::Silver, 2);
    Manager().Claim(medal, AwardType::Event);
    Game->App.Run(2);
    EXPECT_EQ(Count(post), 0);
    std::filesystem::remove(core::ApplicationUtils::OpsResources() / Folder / "Catalog");
    BeginAgain();
    EXPECT_EQ(Game->Get<services::NewsCounts>().Of("awards"), 1);
    EXPECT_EQ(Count(post), 1);
    EXPECT_TRUE(Manager().Pending().awards.empty());

    OpenShelves();
    EXPECT_EQ(Seen(Events), Texts{"Tournament*"});
    EXPECT_EQ(Game->Get<services::NewsCounts>().Of("awards"), 0);
    BeginAgain();
    OpenShelves();
    EXPECT_EQ(Seen(Events), Texts{"Tournament"});
    EXPECT_EQ(Count(post), 1);
}

TEST_F(Awards, ACupThatTheProfileMissedIsSentWithTheNextNewsOfItsMonth) {
    constexpr auto cup = AwardsManager::CupOf(2026, 7);
    Begin();
    ASSERT_EQ(Play("wait 3\nserver /awards/api/v2 status 404"), "");
    Manager().Claim(cup, AwardType::Challenge);
    Manager().SetCup(cup, 31, 31);
    ASSERT_EQ(Play("wait 3\nserver /awards/api/v2 fine"), "");
    EXPECT_EQ(Manager().Pending().awards.size(), 1u);
    Manager().SetCup(cup, 31, 31);
    ASSERT_EQ(Play("wait 3"), "");
    EXPECT_TRUE(Manager().Pending().awards.empty());
}

TEST_F(Awards, AMedalFromAnEarlierGameStaysOnItsShelf) {
    constexpr std::uint32_t oneForAllPlaces = 20260813;
    Begin();
    Manager().Claim(oneForAllPlaces, AwardType::Event, MedalSubType::Silver, 2);
    Manager().Claim(AwardsManager::MedalOf(2026, 8, 13, 1), AwardType::Event);
    Game->App.Run(2);
    OpenShelves();
    EXPECT_EQ(Seen(Events), (Texts{"Tournament*", "Tournament*"}));
}

TEST_F(Awards, OnAnotherMachineAMedalKeepsItsMetalAndItsPlace) {
    constexpr auto medal = AwardsManager::MedalOf(2026, 8, 13, 2);
    const AwardParams silver{{CrownKey, 200}, {RankKey, 2}};
    Begin();
    Manager().Claim(medal, AwardType::Event, MedalSubType::Silver, 2);
    const auto carried = core::ReadRecord<AwardsSyncData>(*core::WriteRecord(Manager().Export()));
    ASSERT_TRUE(carried);
    auto older = *carried;  // of a game that doesn't carry them yet
    older.EventAwardsParams.clear();

    Begin({.Data = Data() + "/another"});
    Manager().Import(older);
    ASSERT_EQ(Manager().EventAwards().size(), 1u);
    EXPECT_TRUE(Manager().EventAwards()[0]->AdditionalParams.empty());
    Manager().Import(*carried);
    EXPECT_EQ(Manager().EventAwards()[0]->AdditionalParams, silver);
}

TEST_F(Awards, OnlyWhatCanBeSeenIsNew) {
    Author("awards/settings.xml",
        "<AwardsManagerSettings options=\"events\" showNewAwardsBadges=\"true\" "
        "awardsServer=\"http://servers.test/awards/api/v1/\" "
        "profileServer=\"http://servers.test/awards/api/v2/awards\"/>");
    Begin();
    Manager().Claim(AwardsManager::CupOf(2026, 7), AwardType::Challenge);
    Manager().SetCup(AwardsManager::CupOf(2026, 7), 30, 31);
    Manager().SetCup(AwardsManager::CupOf(2026, 7), 31, 31);
    Game->App.Run(1);
    EXPECT_EQ(Game->Get<services::NewsCounts>().Of("awards"), 0);
    Manager().Claim(AwardsManager::MedalOf(2026, 8, 13, 2), AwardType::Event);
    Game->App.Run(1);
    EXPECT_EQ(Game->Get<services::NewsCounts>().Of("awards"), 1);
    std::filesystem::remove(Assets / "awards/settings.xml");
    BeginAgain();
    EXPECT_EQ(Game->Get<services::NewsCounts>().Of("awards"), 2) << "an update has brought the other tab";
}

TEST_F(Awards, TheShelfStaysFullWhateverTheServerAnswers) {
    Begin();
    ASSERT_EQ(Play("server /awards \"give 202606\"\nserver /awards \"give 202608061 gold 1\""), "");
    ASSERT_EQ(Play("wait 3\nsettle"), "");
    for (const char* fault : {"late 2", "status 503", "wrong", "cut", "status 404"}) {
        SCOPED_TRACE(fault);
        ASSERT_EQ(Play("server /awards " + std::string(fault)), "");
        BeginAgain();
        OpenShelves();
        EXPECT_EQ(Seen(Challenges), Texts{"June"});
        EXPECT_EQ(Seen(Events), Texts{"Tournament"});
    }
}

TEST_F(Awards, InArabicTheLatestStandsOnTheRightAlsoAfterARestart) {
    for (const char* device : {"phone", "tablet"}) {
        SCOPED_TRACE(device);
        Begin({.Device = device, .Language = "ar", .Data = Data() + "/" + device});
        for (const std::uint32_t cup : {202606u, 202607u}) Manager().Claim(cup, AwardType::Challenge);
        Manager().Claim(AwardsManager::MedalOf(2026, 8, 13, 2), AwardType::Event, MedalSubType::Silver, 2);
        for (int run = 0; run < 2; ++run) {
            OpenShelves();
            EXPECT_EQ(Seen(Challenges), (Texts{"يوليو", "يونيو"}));
            const auto cups = engine::FindAllShown("shelf/cells/award");
            EXPECT_GT(engine::MiddleOf(*cups.at(0)).X, engine::MiddleOf(*cups.at(1)).X);
            EXPECT_FALSE(core::IsMirrored(*engine::FindShown("face/picture/picture")));
            ASSERT_EQ(Play("tap @segment#2\nsettle"), "");
            EXPECT_EQ(Seen(Events).size(), 1u);
            BeginAgain();
        }
    }
}

TEST_F(Awards, ACrownThatOnlyANewerGameKnowsIsLeftOut) {
    Begin();
    Manager().Claim(AwardsManager::MedalOf(2026, 8, 13, 1), AwardType::Event, MedalSubType::Gold, 1);
    Manager().Claim(AwardsManager::MedalOf(2026, 8, 13, 2), AwardType::Event, MedalSubType(150), 2);
    OpenShelves();
    EXPECT_EQ(Seen(Events).size(), 2u);
    EXPECT_EQ(engine::FindAllShown("picture/crown").size(), 1u);
}

TEST_F(Awards, OnlyWhatIsSeenOfTenYearsExists) {
    Begin();
    for (int year = 2024; year < 2027; ++year) {
        for (int month = 1; month <= 12; ++month)
            Manager().Claim(AwardsManager::CupOf(year, month), AwardType::Challenge);
    }
    for (engine::Date day = engine::Date::Of(2024, 1, 4); Manager().Data().EventModels.size() < 200;
         day = day.AddDays(7)) {
        Manager().Claim(AwardsManager::MedalOf(day.Year(), day.Month(), day.Day(), 4), AwardType::Event);
    }
    OpenShelves();
    const auto cells = [] { return engine::Scenes().Top().AllBelow<AwardCell>().size(); };
    const std::size_t first = cells();
    EXPECT_LT(first, 80u) << "of both tabs";
    for (int i = 0; i < 12; ++i) ASSERT_EQ(Play("drag 180 200 180 700 0.1"), "");
    ASSERT_EQ(Play("settle"), "");
    EXPECT_LE(cells(), first + 6);
}

TEST_F(Awards, AnEmptyShelfStaysWhenAFingerMovesUpAndALittleAside) {
    Begin();
    Manager().Claim(AwardsManager::CupOf(2026, 7), AwardType::Challenge);
    OpenShelves();
    ASSERT_EQ(Play("tap @segment#2\nsettle"), "");
    const auto note = [] { return engine::MiddleOf(*engine::FindShown("missing/title")).X; };
    const float before = note();
    ASSERT_EQ(Play("drag 180 200 230 500 0.3\nsettle"), "");
    EXPECT_EQ(note(), before);
    ASSERT_EQ(Play("drag 60 300 320 300 0.2\nsettle"), "");
    Manager().Claim(AwardsManager::MedalOf(2026, 8, 13, 1), AwardType::Event);
    EXPECT_EQ(Play("settle\nexpect @segment#2 \"1\"\ndrag 320 300 60 300 0.2\nsettle\n"
                   "gone @segment#2 \"1\"\nexpect @award/new"),
        "")
        << "a swipe aside opens the other shelves";
}

TEST_F(Awards, OfASetTheWeightiestShowsAndForeignAwardsDont) {
    const auto book = servers::AwardBook::Read(R"(<AwardBook>
        <awards>
          <item id="5" setId="1" weight="3" picture="cup-01"><titles><item key="en">Small</item></titles></item>
          <item id="6" setId="1" weight="9" picture="cup-02"><titles><item key="en">Large</item></titles></item>
          <item id="7" setId="1" weight="9" picture="cup-03"><titles><item key="en">Later</item></titles></item>
          <item id="8" picture="cup-04"><titles><item key="en">Single</item></titles></item>
        </awards>
      </AwardBook>)",
        "");
    BeginWith(book->ToCatalog(engine::Date::Of(2026, 8, 14), "en"));
    for (const std::uint32_t id : {8u, 5u, 6u, 7u, 99u}) Manager().Claim(id, AwardType::Event);
    EXPECT_EQ(Manager().NewCount(), 2);
    OpenShelves();
    EXPECT_EQ(Seen(Events), (Texts{"Large", "Single"}));
}

TEST_F(Awards, EachLanternOfTheRoadKeepsItsPlace) {
    Begin();
    ASSERT_EQ(Play("wait 3\nsettle"), "");
    for (const std::uint32_t lantern : {10801u, 10802u, 10803u, 10804u}) {
        Manager().Claim(lantern, AwardType::Event);
    }
    EXPECT_EQ(Manager().EventAwards().size(), 4u);
}

TEST_F(Awards, OfTwoCupsForOneMonthTheWonOneShows) {
    constexpr std::uint32_t july = AwardsManager::CupOf(2026, 7), other = 5;
    AwardsCatalogResponseModel catalog;
    for (const std::uint32_t cup : {july, other}) {
        auto& meta = catalog.content.emplace_back().meta;
        meta.award_id = cup;
        meta.type = engine::NameOf(AwardBackendType::dc);
        meta.uiParams = {{"dc_month", "7"}, {"dc_year", "2026"}};
    }
    BeginWith(catalog);
    for (const std::uint32_t cup : {july, other}) Manager().Claim(cup, AwardType::Challenge);
    Manager().SetCup(july, 1, 1);  // on another device
    Manager().SetCup(other, 3, 31);
    ASSERT_EQ(Manager().Cups().size(), 2u);
    const std::set<std::uint32_t> news;
    const auto rows = Shelves{Manager(), Game->Get<AwardsFacade>().Catalog(), news}.Challenges();
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(rows.back().Awards.front().Id, july);
}

TEST_F(Awards, PicturesFromTheNetworkComeLateOrLeaveASign) {
    const auto picture = [] { return engine::Scenes().Top().Below<AwardPicture>()->GetState(); };
    Begin();
    ASSERT_EQ(Play("server /awards/pictures late 1\nwait 3\nsettle"), "");
    Manager().Claim(AwardsManager::CupOf(2026, 7), AwardType::Challenge);
    Game->Get<services::ScreensToOpen>().Find("awards_screen")->Open();
    ASSERT_EQ(Play("wait @awards\nwait 0.2"), "");
    EXPECT_EQ(picture(), AwardPicture::State::Loading);
    EXPECT_EQ(Play("expect @award/face/picture/blank/light"), "");
    ASSERT_EQ(Play("wait 2\nsettle"), "");
    EXPECT_EQ(picture(), AwardPicture::State::Shown);

    ASSERT_EQ(Play("server /awards/pictures status 404"), "");
    BeginAgain();
    std::set<std::uint32_t> missing;
    Game->Get<AwardPictures>().Failed.Add(Manager(), [&](std::uint32_t award) { missing.insert(award); });
    Manager().Claim(AwardsManager::CupOf(2026, 6), AwardType::Challenge);
    NewEvents();
    OpenShelves();
    EXPECT_EQ(picture(), AwardPicture::State::Shown) << "it was kept";
    EXPECT_EQ(missing, std::set{AwardsManager::CupOf(2026, 6)});
    ASSERT_EQ(Play("expect @toast/card/texts/title \"Not everything is here yet\"\nwait 6\ngone @toast\n"
                   "tap @segment#2\nsettle\ntap @segment#1\nsettle\ngone @toast"),
        "");
    const auto events = NewEvents();
    EXPECT_EQ(std::ranges::count(events, "awards_toast_show type=\"error\" module_ver=\"2.2.0\""), 1);
}

TEST_F(Awards, AnotherScreenOpensThemWithABackButtonAndItsOwnWayBack) {
    struct Cut final : ui::IWindowTransition {
        void Transition(engine::Node&, engine::Node&, ui::Callback onComplete) override {
            ++Count;
            onComplete();
        }
        int Count = 0;
    };
    const auto cut = std::make_shared<Cut>();
    Begin();
    Game->Get<services::ScreensToOpen>().Find("main_screen")->Open();
    ASSERT_EQ(Play("wait @main_screen\nsettle"), "");
    const auto open = [this](services::AwardsScreenData data) {
        Game->Get<services::IAwardsInitializer>().OpenWindow(Game->Get<ui::IWindowsManager>(), data);
    };
    open({.IsBackButtonType = true, .CloseTransition = cut});
    EXPECT_EQ(Play("settle\ngone @doneText\ntap @leftArrowBack\nwait 0.05\ngone @awards\nsettle"), "");
    EXPECT_EQ(cut->Count, 1);
    open({});
    EXPECT_EQ(Play("settle\ngone @leftArrowBack\ntap @doneText\nsettle\nexpect @main_screen"), "");
    EXPECT_EQ(cut->Count, 1);
}

TEST_F(Awards, APictureThatCouldntBeHadIsAskedForOnTheNextVisit) {
    std::filesystem::remove(Assets / "dailychallenge/settings.xml");  // without a calendar there is no hub
    Server.SetFaults("/awards/pictures", {{.Status = 404}}, true);
    Begin();
    ASSERT_EQ(Play("wait 3\nsettle"), "");
    Game->Get<services::ScreensToOpen>().Find("main_screen")->Open();
    EXPECT_EQ(Play("wait @main_screen\nsettle\ntap @tab_bar/buttons/me\nsettle\ntap @awards\nsettle\n"
                   "expect @failed\nserver /awards/pictures fine\nback\nsettle\ntap @awards\nsettle\n"
                   "gone @failed\nexpect @award"),
        "");
}

TEST_F(Awards, ANewServerHasAnEventsPictureBeforeItsCatalogIsAskedFor) {
    const auto answer =
        httplib::Client(Server.Url()).Get("/awards/pictures/sea_mail/stamp-harbour/thumbnail");
    ASSERT_TRUE(answer);
    EXPECT_EQ(answer->status, 200);
}

TEST_F(Awards, APictureWantedForLaterComesThoughTheCatalogIsntKnownYet) {
    constexpr std::uint32_t lantern = 10801;
    Server.SetFaults("/awards/api/v1", {{.Seconds = 2}});
    Start();
    ASSERT_EQ(Play("wait 0.5"), "");
    auto& pictures = Game->Get<AwardPictures>();
    pictures.Cache(lantern);
    ASSERT_EQ(Play("wait 3\nsettle\noffline"), "");
    AwardPictures::Picture shown;
    pictures.Get(lantern, AwardResourceType::Thumbnail, [&](auto picture) { shown = picture; });
    EXPECT_NE(shown, nullptr);
}

TEST_F(Awards, WithoutAnyCatalogTheTabSaysSoAndAsksOnceForEachVisit) {
    Server.SetFaults("/awards/api/v1", {{.Status = 404}}, true);
    Begin();
    ASSERT_EQ(Play("wait 3\nsettle"), "");
    const int before = Count(catalog);
    OpenShelves();
    ASSERT_EQ(Play("wait 60\nexpect @note/missing/title \"Not everything is here yet\""), "");
    EXPECT_EQ(Count(catalog), before + 1);
    ASSERT_EQ(Play("server /awards/api/v1 cut\ntap @retry\nsettle\n"  // a retry in vain ends at once
                   "server /awards/api/v1 late 1\ntap @retry\nwait 0.5\nexpect @loading\nsettle\n"
                   "expect @missing/title \"Room for your first medal\""),
        "");
}

TEST_F(Awards, WithANetworkAgainNoTabSaysThatThereIsNone) {
    std::filesystem::remove(Assets / "dailychallenge/settings.xml");  // without a calendar there is one tab
    Server.SetFaults("/awards/api/v1", {{.Status = 404}}, true);
    Begin();
    ASSERT_EQ(Play("wait 3\nsettle\noffline"), "");
    Manager().Claim(AwardsManager::MedalOf(2026, 8, 13, 2), AwardType::Event);
    OpenShelves();
    EXPECT_EQ(Play("expect @missing/title \"You’re offline\"\nserver /awards/api/v1 fine\nonline\n"
                   "wait 2\nsettle\ngone @missing/title \"You’re offline\"\ntap @segment#2\nsettle"),
        "");
    EXPECT_EQ(Seen(Events), Texts{"Tournament*"});
    EXPECT_EQ(Game->Get<services::NewsCounts>().Of("awards"), 0) << "the player sees it";
}

TEST_F(Awards, WhatIsWonWhileTheShelvesAreOpenStandsThereAsSoonAsTheTabIsOpened) {
    const auto claim = [this](int day) {
        Manager().Claim(AwardsManager::MedalOf(2026, 8, day, 1), AwardType::Event);
    };
    Begin({.Device = "tablet"});
    Manager().Claim(AwardsManager::CupOf(2026, 7), AwardType::Challenge);
    OpenShelves();
    int turned = 0;
    engine::Scenes().Top().Below<AwardsPane>()->TabChanged.Add(Manager(), [&] { ++turned; });
    EXPECT_EQ(Play("tap @segment#2\nsettle\nexpect @missing/title \"Room for your first medal\""), "");
    EXPECT_EQ(turned, 1);
    claim(6);
    EXPECT_EQ(Play("settle"), "");
    EXPECT_EQ(Seen(Events), Texts{"Tournament*"});
    EXPECT_EQ(Play("tap @segment#1\nsettle"), "");
    claim(13);
    EXPECT_EQ(Play("settle\nexpect @segment#2 \"1\"\ntap @segment#2\nsettle"), "");
    EXPECT_EQ(Seen(Events), (Texts{"Tournament*", "Tournament*"}));
    claim(20);
    EXPECT_EQ(Seen(Events).size(), 2u) << "the open shelves stay as they are";
    EXPECT_EQ(Play("settle\ntap @segment#1\nsettle\ntap @segment#2\nsettle"), "");
    EXPECT_EQ(Seen(Events), (Texts{"Tournament*", "Tournament*", "Tournament*"}));
    claim(27);
    EXPECT_EQ(Play("settle\nexpect @segment#2 \"1\"\nturn\nsettle"), "");
    EXPECT_EQ(Seen(Events).size(), 4u);
    EXPECT_EQ(Game->Get<services::NewsCounts>().Of("awards"), 0) << "the player sees it";

    auto& app = Game->Get<platform::IQuellAppController>();
    app.RemoveUserData.Raise([] {});
    EXPECT_EQ(Play("settle"), "");
    app.UserDataRemoved.Raise();
    EXPECT_EQ(Play("settle"), "");
    EXPECT_EQ(Seen(Events), Texts()) << "the player has deleted all data beside the open shelves";
}

TEST_F(Awards, WhatAnOlderGameKeptIsTakenOverOnce) {
    Begin();
    AwardsManagerData old{.VersionStr = "1.5.0"};
    const auto won = std::int32_t(AwardState::Accepted);
    old.MedalsChallenges = {{.State = won,
                                .ReceivedTimestamp = 20240331201500,
                                .RequiredValue = 31,
                                .CurrentValue = 31,
                                .Month = 3,
                                .Year = 2024},
        {.State = std::int32_t(AwardState::Locked),
            .RequiredValue = 30,
            .CurrentValue = 2,
            .Month = 4,
            .Year = 2024}};
    old.MedalsEvents = {{.Id = "nobody knows it", .State = won},
        {.Id = "its number is known", .State = won, .IsWatched = true, .AwardId = 202403142}};
    Keep(old);
    std::filesystem::remove_all(core::ApplicationUtils::OpsResources() / "com.quellmoor.awards");
    Server.SetFaults("/awards/api/v1/migrate", {{.Seconds = 1}});  // the catalog comes first
    Restart();
    ASSERT_EQ(Play("wait 0.5"), "");
    AwardsSync& sync = Game->Get<AwardsFacade>().Sync();
    int told = 0;
    sync.OnDataActualized.Add(Manager(), [&] { ++told; });
    EXPECT_FALSE(sync.DataActualized());
    ASSERT_EQ(Play("wait 3\nsettle"), "");
    EXPECT_TRUE(sync.DataActualized());
    EXPECT_EQ(told, 1);
    EXPECT_EQ(Manager().EventAwards().size(), 1u);
    ASSERT_EQ(Manager().Cups().size(), 1u);
    EXPECT_EQ(Game->Get<services::NewsCounts>().Of("awards"), 1) << "the player hasn't seen it yet";
    EXPECT_EQ(Cup(202403).CurrentValue, 31);
    EXPECT_EQ(core::FromLocalSeconds(std::int64_t(Cup(202403).Received)).Format("yyyy-MM-dd HH:mm"),
        "2024-03-31 20:15");
    EXPECT_FALSE(Cup(202403).IsSyncRequired) << "the profile has it now";
    BeginAgain();
    EXPECT_EQ(Manager().Data().ChallengeModels.size(), 1u);
}

TEST_F(Awards, AnOlderGamesCupStaysWonThoughTheCalendarHasAnEmptyOne) {
    Begin();
    for (const std::uint32_t cup : {202403u, 202404u}) Manager().Claim(cup, AwardType::Challenge);
    AwardsManagerData old{.VersionStr = "1.6.0"};
    for (const char* id : {"0324", "0424"}) {
        const bool isWon = old.MedalsChallenges.empty();
        old.MedalsChallenges.push_back({.Id = id,
            .State = std::int32_t(isWon ? AwardState::Accepted : AwardState::Locked),
            .RequiredValue = 31,
            .CurrentValue = isWon ? 31 : 7});
    }
    Keep(old);
    BeginAgain();
    Manager().SetCup(202403, 0, 31);  // the calendar has lost its stars
    EXPECT_EQ(Manager().Data().ChallengeModels.size(), 2u);
    EXPECT_EQ(Cup(202403).State, AwardState::Accepted);
    EXPECT_EQ(Cup(202404).State, AwardState::Locked);
}

TEST_F(Awards, WhatIsWonBeforeItIsKnownWhoPlaysWaitsForThat) {
    Begin();
    ASSERT_EQ(Play("wait 3\nsettle"), "");
    shell::StartedGame::Answer(platform::AndroidModule::Id, R"({"knownAfter": 1000000000})");
    Manager().Claim(AwardsManager::MedalOf(2026, 8, 13, 2), AwardType::Event);
    ASSERT_EQ(Play("wait 3\nsettle"), "");
    EXPECT_EQ(Count(post), 0) << "it would be nobody's";
    BeginAgain();
    EXPECT_EQ(Count(post), 1);
    EXPECT_TRUE(Manager().Pending().awards.empty());
}

TEST_F(Awards, WhoDeletesTheirDataIsNotSpokenOfAnyMore) {
    Begin();
    ASSERT_EQ(Play("wait 3\nsettle\nserver /awards/api/v2 status 503"), "");
    Manager().Claim(AwardsManager::MedalOf(2026, 8, 13, 2), AwardType::Event);
    ASSERT_EQ(Play("wait 3"), "");
    const int before = Count(post);
    EXPECT_GT(before, 0);
    Keep({.VersionStr = "1.6.0",
        .MedalsEvents = {{.State = std::int32_t(AwardState::Accepted), .AwardId = 202608092}}});
    Game->Get<core::LocalStorage>().RemoveUserData();
    ASSERT_EQ(Play("server /awards/api/v2 fine\nwait 100"), "");
    EXPECT_EQ(Count(post), before);
    EXPECT_TRUE(Manager().Data().EventModels.empty());
    Manager().Claim(AwardsManager::MedalOf(2026, 8, 16, 2), AwardType::Event);
    ASSERT_EQ(Play("wait 3"), "");
    EXPECT_TRUE(Manager().Pending().awards.empty()) << "the next player's reach the profile";
    BeginAgain();
    EXPECT_EQ(Manager().Data().EventModels.size(), 1u) << "what an older game kept is gone, too";
}

TEST_F(Awards, ALostFileComesBackFromTheProfile) {
    Begin();
    ASSERT_EQ(Play("wait 3\nsettle"), "");
    Manager().Claim(AwardsManager::MedalOf(2026, 8, 9, 1), AwardType::Event, MedalSubType::Gold, 1);
    ASSERT_EQ(Play("settle"), "");
    const auto folder = core::ApplicationUtils::OpsResources() / "com.quellmoor.awards";
    Game.reset();
    for (const auto& file : std::filesystem::directory_iterator(folder)) {
        if (file.path().filename().string().starts_with("ModuleData_"))
            std::filesystem::resize_file(file.path(), 40);
    }
    Begin();
    ASSERT_EQ(Play("wait 3\nsettle"), "");
    ASSERT_EQ(Manager().EventAwards().size(), 1u);
    EXPECT_EQ(Manager().EventAwards()[0]->AdditionalParams, (AwardParams{{CrownKey, 100}, {RankKey, 1}}));
    const auto unreadable =
        core::ApplicationUtils::OpsSaveDirectory() / "com.quellmoor.awards/ModuleData.unreadable";
    EXPECT_TRUE(std::filesystem::exists(unreadable));
    Game->Get<core::LocalStorage>().RemoveUserData();
    EXPECT_FALSE(std::filesystem::exists(unreadable));
}

TEST_F(Awards, AnEmptiedFileIsReportedOnce) {
    Begin();
    ASSERT_EQ(Play("wait 3\nsettle"), "");
    const auto folder = core::ApplicationUtils::OpsResources() / "com.quellmoor.awards";
    NewEvents();
    Game.reset();
    for (const auto& file : std::filesystem::directory_iterator(folder)) {
        if (file.path().filename().string().starts_with("ModuleData_")) std::filesystem::resize_file(file, 0);
    }
    Begin();
    ASSERT_EQ(Play("wait 3\nsettle"), "");
    const auto log = NewEvents();
    EXPECT_EQ(std::ranges::count_if(log,
                  [](const std::string& event) {
                      return event.find(R"(source="ModuleData" reason="read_exception")") != event.npos;
                  }),
        1);
}

TEST_F(Awards, AFeatureMaySayWhenAnAwardWasWonAndThatItIsntNew) {
    constexpr std::uint16_t ownKey = 12;
    const Award regatta{.Id = AwardsManager::MedalOf(2026, 8, 13, 2),
        .Kind = AwardType::Event,
        .Received = 1'700'000'000,
        .IsWatched = true,
        .AdditionalParams = {{RankKey, 7}, {ownKey, 3}}};
    const Award cup{
        .Id = AwardsManager::CupOf(2026, 7), .Kind = AwardType::Challenge, .AdditionalParams = {{ownKey, 3}}};
    Begin();
    EXPECT_TRUE(Manager().ClaimAwards({regatta, cup}));
    EXPECT_FALSE(Manager().ClaimAwards({regatta, cup}));
    BeginAgain();
    EXPECT_FALSE(Manager().ClaimAwards({regatta, cup}));
    ASSERT_EQ(Manager().EventAwards().size(), 1u);
    EXPECT_EQ(Manager().EventAwards()[0]->Received, regatta.Received);
    EXPECT_EQ(Manager().EventAwards()[0]->AdditionalParams, regatta.AdditionalParams);
    EXPECT_EQ(Game->Get<services::NewsCounts>().Of("awards"), 0);
    EXPECT_EQ(Count(post), 0) << "it isn't for the player's profile";
    OpenShelves();
    EXPECT_EQ(Seen(Events), Texts{"Tournament"});
}

TEST_F(Awards, WhatTheCatalogKnowsIsToldAtOnceOrAfterAnUpdate) {
    constexpr std::uint32_t lantern = 10801, another = 10802, unknown = 999;
    const struct {
        const char* Name;
        std::vector<std::uint32_t> Asked;
        const char* Server;
        std::string Told;
    } cases[] = {
        {"all are known", {another, lantern}, "fine", "10802 10801 "},
        {"one stays unknown", {lantern, unknown}, "fine", "later 10801 "},
        {"the update fails", {lantern, unknown}, "status 404", "later needs the internet"},
    };
    Begin();
    ASSERT_EQ(Play("wait 3\nsettle"), "");
    AwardsCatalog& known = Game->Get<AwardsFacade>().Catalog();
    std::string told;
    const auto ask = [&](const std::vector<std::uint32_t>& awards) {
        told.clear();
        const auto token = known.ProvideMetas(
            awards,
            [&](const AwardsCatalog::Entries& entries) {
                for (const auto* entry : entries) told += std::to_string(entry->meta.award_id) + " ";
            },
            [&] { told += "needs the internet"; });
        if (told.empty()) told = "later ";
        return token;
    };
    for (const auto& [name, asked, server, expected] : cases) {
        SCOPED_TRACE(name);
        ASSERT_EQ(Play("server /awards/api/v1 " + std::string(server)), "");
        ask(asked);
        ASSERT_EQ(Play("wait 3\nsettle"), "");
        EXPECT_EQ(told, expected);
    }
    auto token = ask({unknown});
    known.Updated.Remove(token);
    ASSERT_EQ(Play("server /awards/api/v1 fine\nwait 3\nsettle"), "");
    EXPECT_EQ(told, "later ") << "it was cancelled";
    ASSERT_EQ(Play("offline"), "");
    ask({unknown});
    EXPECT_EQ(told, "needs the internet") << "nobody waits for a network";
}

TEST_F(Awards, ACupMayReplaceItsBlankOneAtOnce) {
    for (const bool isAtOnce : {false, true}) {
        SCOPED_TRACE(isAtOnce);
        Author("awards/cup.xml",
            "<Node name=\"cup\" from=\"awards/picture\"><AwardPicture isAwaited=\"true\" "
            "skipFadeAnimations=\"" +
                std::string(isAtOnce ? "true" : "false") + "\"/></Node>");
        Begin({.Data = Data() + (isAtOnce ? "/at_once" : "/fading")});
        ASSERT_EQ(Play("wait 3\nsettle\nserver /awards/pictures late 1"), "");
        const auto cup = engine::Assets().Get<engine::Template>("awards/cup");
        engine::Node& shown = engine::Instantiate(*cup, &engine::Scenes().Top());
        auto& picture = *shown.Get<AwardPicture>();
        picture.Show(AwardsManager::CupOf(2026, 7));
        while (picture.GetState() != AwardPicture::State::Shown) Game->App.Run(0.01f);
        EXPECT_EQ(shown.Find("blank")->Active(), !isAtOnce);
        Game->App.Run(1);
        EXPECT_FALSE(shown.Find("blank")->Active());
    }
}

/// The game keeps what the servers answered last. These servers note what it tells them about that.
struct AwardsWithStore : Awards {
    AwardsWithStore() {
        UseServers("own/", "own/profile");
        Server.Get("/own/profile", [this](const httplib::Request& request, httplib::Response& response) {
            From = request.get_header_value("x-quell-from");
            servers::Answer(response,
                *core::WriteRecord(
                    UserAwardsResponseModel{{{.id = lantern, .type = "liveops"}}, answeredAt}));
        });
        Server.Post("/own/awards", [this](const httplib::Request& request, httplib::Response& response) {
            Etag = request.get_header_value("If-None-Match");
            AwardsCatalogResponseModel catalog;
            catalog.content.emplace_back().meta.award_id = lantern;
            servers::AnswerOnce(request, response, *core::WriteRecord(catalog));
        });
        Server.Post("/own/migrate", [this](const httplib::Request& request, httplib::Response& response) {
            const auto asked = core::ReadRecord<AwardsMigrationRequestModel>(request.body);
            for (const std::string& name : asked->legacy_awards_ids) Names += name + " ";
            servers::Answer(
                response, *core::WriteRecord(AwardsMigrationResponseModel{{{lantern, "regatta"}}}));
        });
    }
    void UseServers(const std::string& awards, const std::string& profile, bool hasStore = true) {
        Author("awards/settings.xml",
            "<AwardsManagerSettings options=\"all\" showNewAwardsBadges=\"true\" asksOnlyForNews=\"" +
                std::string(hasStore ? "true" : "false") + "\" awardsServer=\"http://servers.test/" + awards +
                "\" profileServer=\"http://servers.test/" + profile + "\"/>");
    }

    static constexpr std::uint32_t lantern = 10801;
    static constexpr std::int64_t answeredAt = 42;
    std::string From, Etag, Names;  // what the latest questions said
};

TEST_F(AwardsWithStore, TheNextStartAsksOnlyForNewsUnlessSomethingWasLost) {
    const auto forAll = [](const char* start, auto change) {
        const auto folder = core::ApplicationUtils::OpsResources() / Folder;
        std::vector<std::filesystem::path> files;
        for (const auto& file : std::filesystem::directory_iterator(folder)) {
            if (file.path().filename().string().starts_with(start)) files.push_back(file.path());
        }
        EXPECT_FALSE(files.empty());
        std::ranges::for_each(files, change);
    };
    const auto remove = [](const std::filesystem::path& file) { std::filesystem::remove(file); };
    const auto cut = [](const std::filesystem::path& file) { std::filesystem::resize_file(file, 40); };
    const auto emptyNewest = [] {
        const engine::Path file = core::ApplicationUtils::OpsResources() / Folder / "ModuleData";
        const auto copies = core::Backups::Find(file, 99).Files;
        ASSERT_GT(copies.size(), 1u);
        std::filesystem::resize_file(copies.back(), 0);
    };
    const struct {
        const char* Name;
        std::function<void()> Happens;
        bool KnowsAwards, KnowsCatalog;
    } cases[] = {
        {"nothing is lost", [] {}, true, true},
        {"the awards are gone", [&] { forAll("ModuleData", remove); }, false, true},
        {"the awards are damaged", [&] { forAll("ModuleData", cut); }, false, true},
        {"only older awards can be read", emptyNewest, false, true},
        {"the catalog is gone", [&] { forAll("Catalog", remove); }, true, false},
        {"the catalog is damaged", [&] { forAll("Catalog", cut); }, true, false},
        {"the player deletes all data",
            [&] { Game->Get<core::LocalStorage>().RemoveUserData(); },
            false,
            false},
        {"the store is taken away", [&] { UseServers("own/", "own/profile", false); }, false, false},
    };
    for (const auto& [name, happens, knowsAwards, knowsCatalog] : cases) {
        SCOPED_TRACE(name);
        UseServers("own/", "own/profile");
        Begin({.Data = Data() + "/" + name});
        ASSERT_EQ(Play("wait 3\nsettle"), "");
        EXPECT_EQ(From + Etag, "") << "the first start has nothing yet";
        happens();
        BeginAgain();
        EXPECT_EQ(From, knowsAwards ? "42" : "");
        EXPECT_EQ(!Etag.empty(), knowsCatalog);
        EXPECT_EQ(Manager().EventAwards().size(), 1u);
    }
}

TEST_F(AwardsWithStore, AnAnswerCountsOnlyWhenItsAwardsAreSaved) {
    Server.SetFaults("/own/profile", {{.Seconds = 2}});
    Start();
    ASSERT_EQ(Play("wait 1"), "");
    while (Manager().Data().EventModels.empty()) Game->App.Run(0.01f);
    EXPECT_EQ(Manager().MergedUntil(), 0) << "if the game is killed now, it must ask again";
    Settle();
    EXPECT_EQ(Manager().MergedUntil(), answeredAt);
}

TEST_F(AwardsWithStore, AnAwardFromAnotherDeviceIsThereOnceWheneverTheGameIsKilled) {
    UseServers("awards/api/v1/", "awards/api/v2/awards");
    Begin();
    ASSERT_EQ(Play("wait 3\nsettle"), "");
    for (std::size_t given = 1; given <= 5; ++given) {
        const std::string kill = engine::Format("wait {0:0.0}\ndie 0", 0.1 * double(given));
        SCOPED_TRACE(kill);
        const std::uint32_t medal = AwardsManager::MedalOf(2026, 8, int(given), 1);
        ASSERT_EQ(Play("server /awards \"give " + std::to_string(medal) + " gold 1\""), "");
        Quit();
        DieInProgram(Data(), kill);
        BeginAgain();
        EXPECT_EQ(Manager().Data().EventModels.size(), given);
        EXPECT_EQ(Game->Get<services::NewsCounts>().Of("awards"), 0);
    }
}

TEST_F(AwardsWithStore, AwardsThatAnOlderGameKnewByNameAreTakenOverWhileTheGameRuns) {
    const auto wonAt = engine::Date::Of(2024, 3, 31, 20, 15);
    const auto name = [&] {
        Game->Get<AwardsFacade>().Sync().MigrateSyncEventAwardsData({{"regatta", wonAt}, {"", wonAt}});
    };
    Server.SetFaults("/own/profile", {{.Status = 404}}, true);
    Begin();
    ASSERT_EQ(Play("wait 3\nserver /own/migrate status 404"), "");
    name();
    ASSERT_EQ(Play("wait 3"), "");
    EXPECT_GT(Count("POST /own/migrate"), 0) << "their numbers are asked for at once";
    EXPECT_TRUE(Manager().EventAwards().empty());
    ASSERT_EQ(Play("server /own/migrate fine"), "");
    BeginAgain();
    for (int i = 0; i < 2; ++i) {
        ASSERT_EQ(Manager().EventAwards().size(), 1u);
        EXPECT_EQ(Manager().EventAwards()[0]->Received, std::uint64_t(core::ToLocalSeconds(wonAt)));
        EXPECT_EQ(Game->Get<services::NewsCounts>().Of("awards"), 0) << "the player knows it";
        name();
        ASSERT_EQ(Play("wait 3"), "");
    }
    EXPECT_EQ(Names, "regatta ") << "a name that is there isn't asked for again";
}

TEST(AwardRecords, AreWrittenAsServersAndOlderGamesKnowThem) {
    const auto hex = [](const std::string& bytes) {
        std::string text;
        for (const unsigned char byte : bytes) text += engine::Format("{0:X2}", int(byte));
        return text;
    };
    EXPECT_EQ(hex(*core::WriteRecord(AwardsCatalogRequestModel{{"g1"}, {}})),
        "010100010013000000"
        "08001B00000008000000"
        "010201D1D002D1D0"
        "01"
        "010002006731"
        "0000");
    const auto descriptionLength = [](const std::string& bytes) { return int(bytes[9]); };
    EXPECT_EQ(descriptionLength(*core::WriteRecord(AwardsDataModel())), 58);
    EXPECT_EQ(descriptionLength(*core::WriteRecord(AwardsCatalogResponseModel())), 37);
    EXPECT_EQ(descriptionLength(*core::WriteRecord(UserAwardsResponseModel())), 19);
    EXPECT_EQ(descriptionLength(*core::WriteRecord(UserClaimedAwardsModel())), 15);
    EXPECT_EQ(descriptionLength(*core::WriteRecord(AwardsMigrationResponseModel())), 11);
}

struct Avatars : FeatureTest {
    Avatars() { Assets = Shipped / "gallery/avatars"; }
};

TEST_F(Avatars, AreWonOnceAndWornOnlyByTheirOwner) {
    constexpr std::uint32_t free = 13, kite = 18, ofANewerGame = 400;
    Start();
    {
        auto& avatars = Game->Get<services::PlayerAvatars>();
        EXPECT_EQ(avatars.Worn(), free);
        avatars.Wear(kite);
        EXPECT_EQ(avatars.Worn(), free) << "it isn't won yet";
        EXPECT_TRUE(avatars.Claim(kite, "Tournaments"));
        EXPECT_FALSE(avatars.Claim(kite, "lantern_road"));
        avatars.Wear(kite);
        EXPECT_EQ(avatars.PictureOf("Maren", ofANewerGame), avatars.PictureOf("Maren", ofANewerGame));
        EXPECT_NE(avatars.PictureOf("Maren", ofANewerGame), nullptr);
        EXPECT_EQ(avatars.PictureOf("Sumi", 0), nullptr);
        Game->App.Run(1);
    }
    Restart();
    EXPECT_EQ(Game->Get<services::PlayerAvatars>().Worn(), kite);
    EXPECT_EQ(Game->Get<services::PlayerAvatars>().Owned().size(), 17u);
}

}  // namespace
}  // namespace awards
