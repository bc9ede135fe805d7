#include "tournaments/server/TournamentPackage.h"

#include "engine/data/Files.h"
#include "engine/data/Paths.h"
#include "engine/net/LocalServers.h"
#include "servers/AllServers.h"
#include "shell/startup/AllTypes.h"
#include "tests/TempFolder.h"
#include "tests/shell/StartedGame.h"
#include "tools/content/ContentCheck.h"
#include "tools/content/TournamentCheck.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

namespace tools {
namespace {

namespace fs = std::filesystem;

/// The weekend's, as an author may fill it.
TEST(TournamentPackage, MayBringFormsOfItsOwn) {
    const fs::path real = fs::path(engine::PathBook().Shipped).parent_path();
    const TempFolder folder, data;
    const fs::path project = folder.Path(), look = project / "weekend";
    for (const char* part : {"assets", "content"}) fs::create_directory_symlink(real / part, project / part);
    fs::create_directory(project / "servers");
    fs::copy(real / "servers/resources", project / "servers/resources", fs::copy_options::recursive);
    fs::copy(real / "content/tournaments/weekend", look, fs::copy_options::recursive);
    const auto write = [&](const char* file, const char* text) { std::ofstream(look / file) << text; };
    write("tutorial.xml", R"(<SlidedPages><pages><item id="1" page="own_page"/></pages></SlidedPages>)");
    write("own_page.xml", R"(<Node name="own_page" from="tournaments/tutorial_1"/>)");
    write("windows.xml",
        R"(<UiSceneSettings><phone><item type="CalibrationWindow" template="own_form"/></phone></UiSceneSettings>)");
    write("own_form.xml", R"(<Node name="own_form" from="tournaments/calibration">
        <CalibrationWindow steps="no_dots"/><Node name="no_dots"><Rect/></Node></Node>)");
    write("banners.xml",
        R"(<TournamentBanners><banners><item template="own_banner"/></banners></TournamentBanners>)");
    write("own_banner.xml", R"(<Node name="own_banner" from="tournaments/banner"><Node name="card">
        <Node name="art"><BannerArt over="flag"/><Node name="flag"/></Node></Node></Node>)");
    {
        const engine::TestApp app;
        ASSERT_TRUE(MakePackage(look, project / "servers/resources/tournaments_weekend"));
    }
    servers::LocalServer server;
    servers::ServeAll(server, project);
    server.Start();
    shell::StartedGame game(
        {.Data = data.Path()}, {}, [&](engine::TestApp&) { engine::UseLocalServers(server.Url()); });
    EXPECT_EQ(
        game.Play("wait @game_window\nevents map hidden\nevents postcard hidden\nevents preparation hidden\n"
                  "win_next 1\nwait 3\ntap @buttons/main\nwait @own_banner\nsettle\ngone @art/flag\n"
                  "tap @own_banner/touch\nwait @own_page\nsettle\ntap @bottom/next\nsettle\nwait @own_form\n"
                  "offline\nbackground 3d\nsettle\nexpect @art/flag"),
        "");
}

/// Other builds of the game may have more themes than this one.
TEST(TournamentPackage, HasColorsForEachThemeOfTheGame) {
    const TempFolder folder, assets;
    const auto write = [](const fs::path& file, const char* text) {
        fs::create_directories(file.parent_path());
        std::ofstream(file) << text;
    };
    write(assets.Path() + "/themes/catalog.xml",
        "<ThemesCatalog themes='themes/day; themes/evening; themes/midnight'/>");
    write(assets.Path() + "/themes/midnight.xml", "<ThemeSettings themeName='midnight'/>");
    const fs::path look = folder.Path() + "/spring";
    fs::copy(fs::path(engine::PathBook().Shipped).parent_path() / "content/tournaments/weekend", look);
    write(look / "midnight.xml",
        "<ThemeSettings themeName='midnight'><colors><item key='tn_podium'>#000000</item></colors>"
        "</ThemeSettings>");

    const engine::TestApp app;
    engine::Paths().ShippedFirst = assets.Path();
    shell::RegisterAllTypes();
    const engine::Path package = folder.Path() + "/package";
    ASSERT_TRUE(MakePackage(look, package));
    const auto read =
        tournaments::TournamentPackage::Read("spring", engine::Files().Read(package).ValueOr(""), "");
    ASSERT_TRUE(read) << read.Fault();
    EXPECT_EQ(read->Look.Content->Colors.at("tn_podium").at("midnight"), (engine::Color{0, 0, 0, 1}));
}

/// Each would have kept the tournament out of every menu, or shown it without what its author drew.
TEST(TournamentPackage, WhatTheGameWouldMissIsNamed) {
    const fs::path real = fs::path(engine::PathBook().Shipped).parent_path();
    const TempFolder folder;
    const fs::path look = folder.Path() + "/tournaments/spring";
    fs::create_directories(look);
    fs::copy(real / "content/tournaments/weekend", look, fs::copy_options::recursive);
    EXPECT_EQ(CheckTournament(look).Faults(), std::vector<std::string>());
    fs::rename(look / "right.svg", look / "Right.svg");
    std::ofstream(look / "day.xml") << "<ThemeSettings themeName='day'><colors>\n<item "
                                       "key=\"tn_podum\">#000000</item></colors></ThemeSettings>";
    std::ofstream(look / "windows.xml")
        << R"(<UiSceneSettings><phone><item type="DayCell" template="own"/></phone></UiSceneSettings>)";
    std::ofstream(look / "own.xml") << "<Node><DayCell/></Node>";
    std::ofstream(look / "award.xml")
        << "<Node from='tournaments/won_medal'><Node name='hint'><Rect/><Label/>\n"
           "<LocalizedSdfTextField textKey='tournaments_sprung'/></Node></Node>";
    std::ofstream(look / "texts.xml")
        << "<Texts>\n<text key='tournaments_name_spring'><it>A</it></text></Texts>";
    std::string all;
    const Findings found = CheckTournament(look);
    for (const std::string& one : found.Faults()) all += one + "\n";
    for (const char* fault : {"right.svg:1: every tournament needs it",
             "Right.svg:1: a tournament has no such file",
             "day.xml:2: nobody asks for the color 'tn_podum'",
             "own.xml:1: a package may not bring <DayCell>",
             "award.xml:2: no text has the key 'tournaments_sprung'",
             "texts.xml:2: nobody shows 'tournaments_name_spring'"}) {
        EXPECT_NE(all.find(fault), all.npos) << fault << "\n" << all;
    }
}

}  // namespace
}  // namespace tools
