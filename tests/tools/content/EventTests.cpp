#include "engine/assets/Assets.h"
#include "engine/data/Paths.h"
#include "engine/data/Types.h"
#include "engine/draw/Image.h"
#include "engine/net/LocalServers.h"
#include "events/core/api/EventsController.h"
#include "events/core/levels/LevelLooks.h"
#include "events/preparation/records/PreparationFiles.h"
#include "servers/AllServers.h"
#include "servers/Calendar.h"
#include "services/modes/IGameScreens.h"
#include "services/popups/ActionSheet.h"
#include "shell/startup/AllTypes.h"
#include "tests/TempFolder.h"
#include "tests/shell/StartedGame.h"
#include "tools/content/ContentCheck.h"
#include "tools/content/EventMaker.h"
#include "tools/content/TemplateTrial.h"
#include "ui/windows/IWindowsManager.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <functional>
#include <map>
#include <sstream>

namespace tools {
namespace {

/// A project of its own, with one event that the test changes as an author would.
class EventFiles : public testing::Test {
protected:
    EventFiles() {
        std::filesystem::create_directories(_event);
        TakeBack();
        std::filesystem::create_directory_symlink(_real / "assets", _project / "assets");
        std::filesystem::create_directory_symlink(_real / "content/awards", _project / "content/awards");
        std::filesystem::create_directory_symlink(_real / "src", _project / "src");
        std::ofstream(_project / "content/events/calendar.xml")
            << R"(<Calendar><offer event="lantern_road" days="7"/></Calendar>)";
    }
    /// Undoes all changes to its files.
    void TakeBack() {
        using std::filesystem::copy_options;
        std::filesystem::copy(_real / "content/events/lantern_road",
            _event,
            copy_options::recursive | copy_options::overwrite_existing);
    }
    void Change(const std::string& file, const std::string& what, const std::string& with) {
        std::ostringstream text;
        text << std::ifstream(_event / file).rdbuf();
        std::string changed = text.str();
        for (std::size_t at = changed.find(what); at != changed.npos;
             at = changed.find(what, at + with.size()))
            changed.replace(at, what.size(), with);
        ASSERT_NE(changed, text.str()) << what;
        Write(file, changed);
    }
    void Write(const std::string& file, const std::string& text) { std::ofstream(_event / file) << text; }
    void Make() {
        const engine::TestApp app;
        MakeEvent(_event, _project / "servers/liveops/lantern_road");
    }

    /// In the game, with this event on its server.
    std::string Play(const std::string& script,
        const std::string& theme = "day",
        const std::function<void(shell::StartedGame&)>& look = {}) {
        servers::LocalServer server;
        servers::ServeAll(server, _project);
        server.Start();
        shell::StartedGame game({.Data = _data.Path()}, {.Theme = theme}, [&](engine::TestApp&) {
            engine::UseLocalServers(server.Url());
        });
        const std::string fault = game.Play("settle\n" + script);
        if (look) look(game);
        return fault;
    }
    /// Begins with the files of another event.
    void TakeEvent(const std::string& name) {
        std::filesystem::remove_all(_event);
        std::filesystem::copy(
            _real / "content/events" / name, _event, std::filesystem::copy_options::recursive);
    }

    TempFolder _folder, _data;
    const std::filesystem::path _real = std::filesystem::path(engine::PathBook().Shipped).parent_path();
    const std::filesystem::path _project = _folder.Path();
    const std::filesystem::path _event = _project / "content/events/lantern_road";
};

}  // namespace

TEST_F(EventFiles, FaultsAreFoundBeforePlayersFindThem) {
    struct Mistake {
        const char *File, *What, *With, *Fault;
    };
    // Those of one list are made together: each is one fault, and none hides another.
    const std::vector<Mistake> lists[] = {
        {
            {"texts.xml", "<de>Laternenweg</de>", "", "3 texts have no de"},
            {"texts.xml",
                "award_star_lantern_text",
                "award_moon_text",
                "'um_map_simple_award_star_lantern_text'"},
            {"awards.xml",
                "\"10804\"",
                "\"11804\"",
                "awards.xml:7: 11804 doesn't lie between 10000 and 11000"},
            {"awards.xml", "\"10801\"", "\"10802\"", "awards.xml:5: another award has the id 10802"},
            {"given.xml", "name=\"award\"", "name=\"medal\"", "given.xml:5: no award is called 'medal'"},
            {"tutorial_1.xml", "_tutorial_1\"", "_tutorial_0\"", "tutorial_1.xml:3: no text has the key"},
            {"over.xml", "\"picture\"", "\"pictures\"", "over.xml:1: there is no 'pictures' to change"},
            {"screen.xml", "from=\"lamp\"", "from=\"lmap\"", "screen.xml:12: 'lmap' is none of the things"},
            {"won.xml",
                "<Image ",
                "<Rect size=\"200 156\"/><Image preserveAspect=\"false\" ",
                "won.xml:1: 'art/won.svg' is stretched from 279 x 156 to 200 x 156"},
            {"colors.xml", "simple_road", "simple_way", "nobody asks for the color 'um_ev_map_simple_way'"},
            {"colors.xml",
                "  </colors>",
                "<item key=\"um_ev_map_simple_spare\" day=\"#FF0000\" evening=\"#FF0000\"/></colors>",
                "nobody asks for the color 'um_ev_map_simple_spare'"},
        },
        {
            {"tutorial.xml", " page=\"tutorial_2\"", "", "tutorial.xml:2: pages has one without a page"},
            {"colors.xml",
                "<item key=\"um_ev_map_simple_winscreen_shadow\" day=\"#124A96\" evening=\"#0C1D2B\"/>",
                "",
                "colors.xml:1: no color has the key 'um_ev_map_simple_winscreen_shadow'"},
        },
        {
            {"levels/002.txt", "Easy\n", "Easy\n╶─▶ ◀─╴\n", "levels/002.txt:2: "},
            {"card.xml", "art/card.svg", "art/lost.svg", "card.xml:1: no asset 'art/lost.svg'"},
            {"sounds.xml", "lo_win.ogg", "lost.ogg", "sounds.xml:3: no asset 'lost.ogg'"},
            {"tutorial_1.xml", "tutorial-1.svg", "lost.svg", "tutorial_1.xml:2: no asset 'art/lost.svg'"},
        },
    };
    for (const auto& mistakes : lists) {
        TakeBack();
        for (const auto& [file, what, with, fault] : mistakes) Change(file, what, with);
        std::string all;
        const Findings found = CheckEvent(_event);
        for (const std::string& one : found.Faults()) all += one + "\n";
        for (const Mistake& mistake : mistakes)
            EXPECT_NE(all.find(mistake.Fault), all.npos) << mistake.Fault << "\n" << all;
        EXPECT_EQ(found.Faults().size(), mistakes.size()) << "one mistake is one fault\n" << all;
    }
}

TEST_F(EventFiles, MistakesInItsStagesAreNamedByTheirLines) {
    const struct {
        const char *What, *With, *Fault;
    } cases[] = {
        {"levels=\"12\"", "levels=\"13\"", "6: there are only 37 levels"},
        {"award=\"star_lantern\"", "award=\"sun\"", "6: no award, or none of those in awards.xml"},
        {"hints=\"2\"", "hints=\"0\"", "6: a gift needs its hints"},
        {"</Event>", "<avatar level=\"2\"/></Event>", "7: an event has no <avatar>"},
        {"level=\"11\"", "level=\"4\"", "4: this stage has the levels 8 to 15"},
        {"levels=\"7\"", "levles=\"7\"", "3: <stage> has no attribute 'levles'"},
        {"levels=\"7\"", "levels=\"7\" levels=\"8\"", "3: <stage> has 'levels' twice"},
        {"paper_lantern", "small_lantern", "4: an earlier stage has given that award"},
    };
    for (const auto& [what, with, fault] : cases) {
        TakeBack();
        Change("event.xml", what, with);
        try {
            Make();
            ADD_FAILURE() << "nobody minds: " << fault;
        } catch (const std::runtime_error& error) {
            EXPECT_EQ(error.what(), (_event / "event.xml:").string() + fault);
        }
    }
}

/// Each would have stood before players: a banner that can't be filled, a road without room, empty pages.
TEST_F(EventFiles, WhatTheGameAsksForIsMissedByFileAndLine) {
    const struct {
        const char *File, *What, *With, *Fault;
    } cases[] = {
        {"banner.xml", "events/ui/banner", "events/ui/panel", "banner.xml:1: no PressableButton"},
        {"screen.xml", "<startNode height=\"488\"", "<startNode", "screen.xml:7: startNode needs a height"},
        {"texts.xml",
            "\"um_map_simple_title",
            "\"um_map_simple_name",
            "texts.xml:1: no text has the key 'um_map_simple_title'"},
        {"texts.xml", "button_ok\"", "button_yes\"", "'um_map_simple_tutorial_button_ok'"},
        {"texts.xml", "_tutorial_1\"", "_tutorial_one\"", "tutorial_1.xml:3: no text has the key"},
        {"colors.xml",
            "\"banner_lip\"",
            "\"um_ev_postcard_dot\"",
            "only another kind has the color 'um_ev_postcard_dot'"},
        {"tutorial_1.xml",
            "<LocalizedSdfTextField",
            "<ThemedColor colorKey=\"um_ev_map_simple_rood\"/><LocalizedSdfTextField",
            "tutorial_1.xml:3: no theme has the key 'um_ev_map_simple_rood'"},
        {"art/won.svg", "</svg>", "<use href=\"#a\"/></svg>", "<use> isn't drawn"},
        {"art/gate.svg", "viewBox=\"0", "viewBox=\"9000", "art/gate.svg:1: nothing is seen in it"},
        {"art/over.svg", "</svg>", "<path fill=\"url(#air)\"/></svg>", "there is no gradient 'air'"},
        {"art/bridge.svg", "</svg>", "<path style=\"fill: gold\"/></svg>", "'gold' isn't drawn: write"},
        {"art/meadow.svg",
            "</svg>",
            "<linearGradient id=\"a\" y1=\"0\" y2=\"100%\"/><path fill=\"url(#a)\"/></svg>",
            "y1=\"0\" isn't drawn: write"},
        {"colors.xml", " evening=\"#2F6F67\"", "", "colors.xml:5: a color needs its day and its evening"},
        {"sounds.xml",
            "id=\"lo_win\"",
            "id=\"lo_victory\"",
            "sounds.xml:3: nobody plays the sound 'lo_victory'"},
    };
    for (const auto& [file, what, with, fault] : cases) Change(file, what, with);
    std::string all;
    const Findings found = CheckEvent(_event);
    for (const std::string& one : found.Faults()) all += one + "\n";
    for (const auto& row : cases) EXPECT_NE(all.find(row.Fault), all.npos) << row.Fault << "\n" << all;
}

TEST_F(EventFiles, TheAuthorsPageSaysWhatTheGameAsksFor) {
    const engine::TestApp app;
    std::ostringstream page;
    page << std::ifstream(_real / "content/events/README.md").rdbuf();
    EXPECT_NE(page.str().find(FilesOfEvents()), std::string::npos) << "it should have\n" << FilesOfEvents();
    shell::RegisterAllTypes();
    const std::string components = AllowedComponents();
    EXPECT_NE(page.str().find(components), std::string::npos) << "it should have\n" << components;
    for (const std::string& name : engine::Types().TemplatesForPackages())
        EXPECT_TRUE(engine::Assets().Exists(name + ".xml")) << name;
}

TEST_F(EventFiles, AFileThatItsKindDoesntKnowIsNamed) {
    Write("swap.xml", "<Swap/>");
    Write("promo.xml", "<EventPromo/>");
    EXPECT_EQ(CheckEvent(_event).Faults(),
        (std::vector<std::string>{"promo.xml:1: its kind knows no such file, and no other file names it",
            "swap.xml:1: its kind knows no such file, and no other file names it"}));
}

TEST_F(EventFiles, AnOwnWordForATextThatNobodyShowsIsNamed) {
    std::filesystem::remove_all(_event);
    std::filesystem::copy(
        _real / "content/events/sea_mail", _event, std::filesystem::copy_options::recursive);
    Change("texts.xml", "um_postcard_title", "sea_title");
    Write("swap.xml",
        R"(<Swap><item key="um_postcard_title" value="sea_title"/>
                 <item key="um_postcard_titel" value="um_postcard_ok"/></Swap>)");
    EXPECT_EQ(CheckEvent(_event).Faults(),
        std::vector<std::string>{"swap.xml:2: no text has the key 'um_postcard_titel'"});
}

/// A screen that an author has built from nothing lacks what the game's code asks of it: the usual one
/// serves.
TEST_F(EventFiles, AWindowThatLacksSomethingIsNotUsed) {
    Write("windows.xml",
        R"(<UiSceneSettings><phone><item type="MapScreen" template="own_screen"/></phone></UiSceneSettings>)");
    Write("plain.xml", R"(<Node name="plain"><Rect size="9 9"/></Node>)");
    const struct {
        const char *Change, *Fault;
    } cases[] = {{R"(<MapScreen back=""/>)", "MapScreen has no 'back'"},
        {R"(<Node name="road"><Node name="list"><RecyclingList kinds="plain"/></Node></Node>)",
            "no MapEdgeRow in 'kinds'"}};
    for (const auto& [change, fault] : cases) {
        Write("own_screen.xml",
            std::string(R"(<Node name="own" from="events/map/screen">)") + change + "</Node>");
        EXPECT_EQ(
            CheckEvent(_event).Faults(), std::vector<std::string>{"own_screen.xml:1: " + std::string(fault)});
    }
    std::filesystem::rename(_event / "windows.xml", _event / "more_windows.xml");
    Write("windows.xml", R"(<UiSceneSettings include="more_windows"/>)");
    EXPECT_EQ(CheckEvent(_event).Faults(),
        std::vector<std::string>{"windows.xml:1: a package lists its windows here, without 'include'"})
        << "nobody would check that list";
}

/// Each would come never, or to everybody.
TEST_F(EventFiles, MistakesInTheCalendarAreNamedByTheirLines) {
    const struct {
        const char *Row, *Fault;
    } cases[] = {
        {R"(event="lantern" days="7")", "no event is called 'lantern'"},
        {R"(event="lantern_raod" days="7")",
            "no event is called 'lantern_raod'; did you mean 'lantern_road'?"},
        {R"(event="lantern_road")", R"(an event lasts 1 to 365 days, as in days="7")"},
        {R"(event="lantern_road" days="four")", "can't read 'four'; it should be a whole number"},
        {R"(event="lantern_road" days="7" afer="levels 4")",
            "<offer> has no field 'afer'; did you mean 'after'?"},
        {R"(event="lantern_road" days="7" from="24.12.2026")", "'24.12.2026' is no date such as 2026-12-24"},
        {R"(event="lantern_road" days="7" until="2026-02-30")", "'2026-02-30' is no date such as 2026-12-24"},
        {R"(event="lantern_road" days="7" from="2026-12-24" until="2026-12-01")", "it ends before it begins"},
        {R"(event="lantern_road" days="7" after="level 3")",
            "no condition is called 'level'; did you mean 'levels'?"},
        {R"(event="lantern_road" days="7" locked="levels 3, sessions 2")",
            R"('levels' needs a number, as in "levels 20; sessions 3")"},
        {R"(event="lantern_road" days="7" locked="levels 3" need="2")", R"(need="2", but locked has only 1)"},
        {R"(event="lantern_road" days="7" counts="pints")", "counts is levels or points, not 'pints'"},
        {R"(event="lantern_road" days="7" counts="points")",
            "only a preparation has counts, and lantern_road is a map"},
    };
    std::string calendar = "<Calendar>";
    std::vector<std::string> faults;
    for (const auto& [row, fault] : cases) {
        calendar += std::string("<offer ") + row + "/>\n";
        faults.push_back("calendar.xml:" + std::to_string(faults.size() + 1) + ": " + fault);
    }
    Write("../calendar.xml", calendar + "</Calendar>");
    EXPECT_EQ(CheckEvent(_event).Faults(), faults);

    calendar = "<Calendar>";
    for (int i = 0; i < 101; ++i) calendar += "<offer event=\"lantern_road\" days=\"7\"/>\n";
    Write("../calendar.xml", calendar + "</Calendar>");
    EXPECT_EQ(servers::ReadCalendar(_event.parent_path()).Faults,
        std::vector<std::string>{
            "calendar.xml:100: this and all later rows are too many: there is room for 99"});

    Write("../calendar.xml",
        R"(<Calendar><offer event="lantern_road" days="7" onlyWhenAsked="true"/></Calendar>)");
    EXPECT_EQ(CheckEvent(_event).Faults(), std::vector<std::string>()) << "its row is written last";
    const engine::Path rows = _event.parent_path() / "calendar.xml";
    EXPECT_EQ(CheckContent(_project / "assets").Faults(),
        std::vector<std::string>{rows.string() + ":1: no <offer> brings players the event 'lantern_road'"});
}

/// An event that the game has begun stays, whether its row has a mistake or its last day is over.
TEST_F(EventFiles, WhoHasBegunAnEventKeepsIt) {
    Make();
    const std::string isThere = "wait @main_screen\nsettle\nexpect @banner/banner";
    ASSERT_EQ(Play("wait 4\nsolve\nwait @buttons/main\nwait 3\ntap @buttons/main\n" + isThere), "");
    for (const char* row : {R"(days="seven")", R"(days="7" until="2026-08-10")"}) {
        SCOPED_TRACE(row);
        Write("../calendar.xml",
            std::string(R"(<Calendar><offer event="lantern_road" )") + row + "/></Calendar>");
        EXPECT_EQ(Play(isThere), "");
        EXPECT_EQ(Play(isThere), "") << "after the start in which the game has read the calendar";
    }
}

/// Each would leave a hole, or a gift with nothing in it.
TEST_F(EventFiles, CardsAreFilledAndEachStepBringsSomethingToSee) {
    const struct {
        const char *Event, *File, *What, *With, *Fault;
    } cases[] = {{"sea_mail",
                     "art/whale.svg",
                     "height=\"300\" viewBox=\"0 0 300 300\"",
                     "height=\"200\" viewBox=\"0 0 300 200\"",
                     "screen.xml:6: 'art/whale.svg' isn't square, as its card is"},
        {"garden_party",
            "screen.xml",
            "position=\"131 402\"",
            "position=\"1310 402\"",
            "screen.xml:7: 'art/tent.svg' lies right of the field, or above it"},
        {"garden_party",
            "event.xml",
            "\"tent\"",
            "\"table\"",
            "event.xml:4: it brings what an earlier step has brought"},
        {"garden_party", "event.xml", "drinks; music", "drinks", "event.xml:2: no step brings 'music'"},
        {"garden_party",  // the bunting is there from the start
            "event.xml",
            "items=\"bunting; flowers\"",
            "hides=\"bunting\"",
            "event.xml:2: no step brings 'flowers'"}};
    for (const auto& [event, file, what, with, fault] : cases) {
        std::filesystem::remove_all(_event);
        std::filesystem::copy(
            _real / "content/events" / event, _event, std::filesystem::copy_options::recursive);
        Change(file, what, with);
        EXPECT_EQ(CheckEvent(_event).Faults(), std::vector<std::string>{fault});
    }
}

TEST_F(EventFiles, AnInvitationInTwoColorsNeedsBoth) {
    std::filesystem::remove_all(_event);
    std::filesystem::copy(
        _real / "content/events/sea_mail", _event, std::filesystem::copy_options::recursive);
    Change("promo.xml", "\"defaultWithCloseButton\"", "\"withGradient\"");
    EXPECT_EQ(CheckEvent(_event).Faults(), std::vector<std::string>());
    Change("colors.xml",
        R"(<item key="um_ev_postcard_promopopup_gradient_top" day="#F1DFFF" evening="#3D2C78"/>)",
        "");
    EXPECT_EQ(CheckEvent(_event).Faults(),
        std::vector<std::string>{
            "colors.xml:1: no color has the key 'um_ev_postcard_promopopup_gradient_top'"});

    Write("promo.xml",
        R"(<EventPromo kind="withGradient"><gradientPoints><item colorKey="white"/>
               <item position="1" colorKey="um_ev_postcard_dusk"/></gradientPoints></EventPromo>)");
    Make();
    const auto invite = [](shell::StartedGame& game) {
        services::Screens().OpenMenu();
        EXPECT_EQ(game.Play("wait @panel/title"), "");
    };
    EXPECT_EQ(Play("", "day", invite), "");
    std::ostringstream log;
    log << std::ifstream(_data.Path() + "/events.log").rdbuf();
    EXPECT_NE(log.str().find("promo popup. has no values for: gradient_color_1\""), std::string::npos);
}

TEST_F(EventFiles, ACopiedEventHasAwardsAndLevelsOfItsOwn) {
    std::filesystem::create_directories(_event.parent_path() / "older/levels");
    std::filesystem::copy(_event / "awards.xml", _event.parent_path() / "older/awards.xml");
    Change("awards.xml", "id=\"1080", "id=\"1081");
    EXPECT_EQ(CheckEvent(_event).Faults(), std::vector<std::string>());
    Change("awards.xml", "id=\"10814\"", "id=\"10804\"");
    for (const char* level : {"levels/002.txt", "levels/005.txt"})
        std::filesystem::copy(_event / level, _event.parent_path() / "older" / level);
    EXPECT_EQ(CheckEvent(_event).Faults(),
        (std::vector<std::string>{"awards.xml:7: 10804 is an award of older",
            "levels/002.txt:1: older has this level, too, and 1 more"}));
}

/// An event is content: the same game shows what a newer package says.
TEST_F(EventFiles, ASecondPackageChangesWhatTheGameShows) {
    Make();
    EXPECT_EQ(Play("event map\nexpect @title \"Lantern road\""), "");
    Change("texts.xml", "<en>Lantern road</en>", "<en>Moon road</en>");
    Make();
    EXPECT_EQ(Play("event map\nexpect @title \"Lantern road\""), "") << "it comes while the event runs";
    EXPECT_EQ(Play("event map\nexpect @title \"Moon road\""), "");

    Write("windows.xml",
        R"(<UiSceneSettings><phone><item type="MapScreen" template="own_screen"/></phone></UiSceneSettings>)");
    Write("own_screen.xml",
        R"(<Node name="own" from="events/map/screen"><LookByTheme onlyEvening="sky/moon"/>
               <Node name="sky"><Rect size="9 9"/><Node name="moon"><Rect size="9 9"/></Node></Node>
           </Node>)");
    Make();
    EXPECT_EQ(Play("event map\ngone @own/sky"), "");
    EXPECT_EQ(Play("event map\nwait @own/sky\ngone @sky/moon"), "") << "its screen has a form of its own";
    EXPECT_EQ(Play("event map\nwait @sky/moon", "evening"), "");
}

TEST_F(EventFiles, MayShowAPictureBetweenALevelAndItsWinScreen) {
    Write("before_win.xml",
        R"(<Node name="before_win" from="events/ui/before_win"><BeforeWin seconds="1.2"/>
               <Node name="gift"><Rect size="200 200"/><Image sprite="art/cups.svg#gold"/></Node>
           </Node>)");
    Write("art/cups.svg", R"(<svg viewBox="0 0 9 9"><path d="M0 0h9v9z"/></svg>)");
    Write("art/cups.svg.xml", R"(<Picture><parts><item key="gold" box="0 0 4 9"/></parts></Picture>)");
    Make();
    const std::string win = "event map\nwin 0\ntap @play\nwait @game_window\nwait 3\nsolve\n"
                            "wait @before_win/gift\n";
    EXPECT_EQ(
        Play(win + "wait 0.5\ngone @win_screen\nwait @buttons/continue\nwait 1\ngone @before_win/gift"), "");
    EXPECT_EQ(Play(win + "tap @before_win/ground\nwait 0.2\nwait @win_screen"), "") << "nobody has to wait";
}

TEST_F(EventFiles, APictureWithoutAnEndKeepsNobodyFromTheWinScreen) {
    for (const std::string endless : {R"(><BeforeWin seconds="1000"/><Button enabled="false"/>)",
             R"(><BeforeWin enabled="false"/>)",
             R"( active="false">)"}) {
        Write(
            "before_win.xml", R"(<Node name="before_win" from="events/ui/before_win")" + endless + "</Node>");
        Make();
        EXPECT_EQ(Play("event map\nwin 0\ntap @play\nwait @game_window\nwait 3\nsolve\nwait @win_screen"), "")
            << endless;
    }
}

/// What stands on an event's screen may have a form of its own, such as each level.
TEST_F(EventFiles, MayBringOwnFormsOfWhatIsOnItsScreen) {
    const std::string mark = R"(<Node name="mark"><Rect size="9 9"/><Image color="#FF0000"/></Node></Node>)";
    const struct {
        const char *Event, *Window;
        std::map<std::string, std::string> Files;
        const char* Script;
    } cases[] = {
        {"lantern_road",
            "MapScreen",
            {{"own_screen",
                 R"(<Node from="events/map/screen"><Node name="road"><Node name="list"><RecyclingList
                     kinds="events/map/meadow; own_piece; events/map/bridge; events/map/gate"/></Node></Node></Node>)"},
                {"own_piece",
                    R"(<Node name="piece" from="events/map/piece"><MapPieceRow level="own_level"/></Node>)"},
                {"own_level",
                    R"(<Node name="level" from="events/map/level"><MapLevel animationScaleValue="1.5"/>)" +
                        mark}},
            "event map\nwait @level/mark"},
        {"sea_mail",
            "PostcardScreen",
            {{"own_screen",
                 R"(<Node from="events/postcard/screen"><PostcardScreen card="own_card"/></Node>)"},
                {"own_card",
                    R"(<Node name="postcard" from="events/postcard/card"><Postcard cell="own_cell"/></Node>)"},
                {"own_cell", R"(<Node name="cell" from="events/postcard/cell">)" + mark}},
            "event postcard\nwait @cell_2/mark"},
        {"garden_party",
            "PreparationScreen",
            {{"own_screen",
                 R"(<Node from="events/preparation/screen"><Node name="sheet"><Node name="strip"><Node name="list">
                     <RecyclingList kinds="own_slot"/></Node></Node></Node></Node>)"},
                {"own_slot", R"(<Node name="slot" from="events/preparation/slot">)" + mark},
                {"progress", R"(<Node name="own" from="events/preparation/card">)" + mark},
                {"progress_card", R"(<Node name="own_frame" from="banners/card">)" + mark}},
            "event preparation\nwait @slot/mark\nwin 0\ntap @play\nwait @game_window\nwait 3\nsolve\n"
            "wait @own/mark"},
    };
    for (const auto& [event, window, files, script] : cases) {
        SCOPED_TRACE(event);
        TakeEvent(event);
        Write("windows.xml",
            std::string("<UiSceneSettings><phone><item type=\"") + window +
                "\" template=\"own_screen\"/></phone></UiSceneSettings>");
        for (const auto& [name, text] : files) Write(name + ".xml", text);
        EXPECT_EQ(CheckEvent(_event).Faults(), std::vector<std::string>());
        std::filesystem::remove_all(_data.Path());
        Make();
        EXPECT_EQ(Play(script), "");
    }
}

TEST_F(EventFiles, MayColorTheSheetThatTheGameOpensForIt) {
    std::string colors;
    for (const char* name : {"text", "text_disabled", "background", "pressed"})
        colors += std::string("<item key=\"um_ev_map_simple_action_sheet_") + name +
                  "\" day=\"#FF0000\" evening=\"#FF0000\"/>";
    Change("colors.xml", "</colors>", colors + "</colors>");
    EXPECT_EQ(CheckEvent(_event).Faults(),
        std::vector<std::string>{
            "colors.xml:1: no color has the key 'um_ev_map_simple_action_sheet_separator'"});
    Make();
    const auto openSheet = [](shell::StartedGame& game) {
        for (const auto& event : game.Get<events::EventsController>().Events()) {
            game.Get<ui::IWindowsManager>().Open<services::ActionSheetWindowController>(
                {.Feature = events::ActionSheetLook(*event)}, {.IsPopup = true});
        }
        EXPECT_EQ(game.Play("settle"), "");
        return engine::FindShown("safe/sheet")->Get<engine::Image>()->Color;
    };
    constexpr engine::Color red{1, 0, 0, 1};
    EXPECT_EQ(Play("event map", "day", [&](auto& game) { EXPECT_NE(openSheet(game), red); }), "");
    std::ostringstream log;
    log << std::ifstream(_data.Path() + "/events.log").rdbuf();
    EXPECT_NE(log.str().find("action sheet. has no values for: separator"), std::string::npos) << log.str();

    Change("colors.xml",
        "</colors>",
        R"(<item key="um_ev_map_simple_action_sheet_separator" day="#FF0000" evening="#FF0000"/></colors>)");
    EXPECT_EQ(CheckEvent(_event).Faults(), std::vector<std::string>());
    std::filesystem::remove_all(_data.Path());
    Make();
    EXPECT_EQ(Play("event map", "day", [&](auto& game) { EXPECT_EQ(openSheet(game), red); }), "");
}

/// Other builds read from the save of a party whether it has colors for the sheet.
TEST_F(EventFiles, ThatAPartyColorsTheSheetIsSaved) {
    TakeEvent("garden_party");
    Change("colors.xml",
        "</colors>",
        R"(<item key="um_event_preparation_action_sheet_text" day="#FF0000" evening="#FF0000"/></colors>)");
    Make();
    const auto look = [](shell::StartedGame& game) {
        using events::preparation::EventPackagesPersistantData;
        events::preparation::PreparationFiles saved(game.Get<core::LocalStorage>());
        const auto& party = *game.Get<events::EventsController>().Events().at(0);
        EXPECT_NE(
            saved.Of(party.Id()).Packages->Flags & EventPackagesPersistantData::NeedCustomActionSheet, 0u);
    };
    EXPECT_EQ(Play("event preparation\nbackground 5\nsettle", "day", look), "");
}

TEST_F(EventFiles, AMapMayHaveASceneOfItsOwn) {
    Change("screen.xml",
        "<MapLook ",
        R"(<MapLook background="withBackApplications" singleBackApplication="own_scene" )");
    Write("own_scene.xml",
        R"(<Node name="scene"><Rect size="9 9"/><Image color="#000000"/>
               <Node name="edge"><Rect anchors="0.9 0.5 1 0.6"/><Image color="#FFFFFF"/></Node>
           </Node>)");
    Make();
    EXPECT_EQ(Play("event map\nwin 1\nwait @scene/edge"), "");
}

}  // namespace tools
