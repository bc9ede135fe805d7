#include "engine/base/Singletons.h"
#include "engine/data/Paths.h"
#include "engine/run/Tasks.h"
#include "tests/TempFolder.h"
#include "tools/content/ContentCheck.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>

namespace tools {
namespace {

/// A small game: its fonts are the real ones. It lies below folders with names that mean something inside a
/// project.
class ContentTest : public testing::Test {
protected:
    ContentTest() {
        const std::filesystem::path real = engine::PathBook().Shipped;  // there is no app here
        std::filesystem::create_directories(_root / "assets");
        std::filesystem::copy(real / "fonts", _root / "assets/fonts");
        Write("assets/languages.xml",
            "<Languages><languages><item code='en' isDefault='true'/><item code='de' serves='de'/>"
            "<item code='es' serves='es'/></languages></Languages>");
        Write("assets/themes/catalog.xml",
            "<ThemesCatalog themes='themes/day; themes/evening' settings='themes/keys'/>");
        Write("assets/themes/day.xml", Theme("day", "ink"));
        Write("assets/themes/evening.xml", Theme("evening", "ink"));
        Write("assets/themes/keys.xml", Keys("title", "ink"));
        Write("src/Paint.h", "Paint(\"title\"_color);");
        Write("src/Start.cpp",
            "Get(\"languages\"); Get(\"themes/catalog\"); List(\"fonts\"); List(\"texts\");");
        Write("src/Code.cpp", "SetKey(\"known\"_text); SetKey(Format(\"month_{0:00}_day\", 1));");
        Write("assets/texts/a.xml", "<Texts>" + Text("known", "{0}") + Text("month_01_day", "") + "</Texts>");
    }

    static std::string Text(const std::string& key, const std::string& text) {
        std::string all = "<text key='" + key + "'>";
        for (const char* code : {"en", "de", "es"}) {
            all.append("<").append(code).append(">x").append(text).append("</").append(code).append(">");
        }
        return all + "</text>\n";
    }
    static std::string Theme(const std::string& name, const std::string& color) {
        return "<ThemeSettings themeName='" + name + "'><colors>\n<item key='" + color +
               "'>#000000</item></colors></ThemeSettings>";
    }
    static std::string Keys(const std::string& key, const std::string& color) {
        return "<ThemeKeys settingName='Common'><colors>\n<item key='" + key + "'>" + color +
               "</item></colors></ThemeKeys>";
    }
    void Write(const std::string& file, const std::string& text) {
        std::filesystem::create_directories((_root / file).parent_path());
        std::ofstream(_root / file) << text;
    }
    std::vector<std::string> Check() { return CheckContent(_root / "assets").Faults(); }

    TempFolder _folder;
    const std::filesystem::path _root = _folder.Path() + "/texts/gallery";
};

TEST_F(ContentTest, NamesFileAndLineOfEachFault) {
    EXPECT_EQ(Check(), std::vector<std::string>{});
    const struct {
        const char* Name;
        const char* File;
        std::string Text;
        const char* Fault;
    } cases[] = {
        {"a language is missing",
            "assets/texts/b.xml",
            "<Texts>\n<text key='known_too'><en>Hi</en></text></Texts>",
            "texts/b.xml:2: 'known_too' has no text in de"},
        {"a translation lost its number",
            "assets/texts/b.xml",
            "<Texts>" + Text("b", "{0}").replace(Text("b", "{0}").find("<de>x{0}") + 5, 3, "") + "</Texts>",
            "texts/b.xml:1: 'b' has other placeholders in de"},
        {"a letter by the name that web pages have for it",
            "assets/texts/b.xml",
            "<Texts>" + Text("b", "&nbsp;x") + "</Texts>",
            "texts/b.xml:1: 'b' shows &nbsp; in es"},
        {"a row behind the last line",
            "assets/texts/b.xml",
            "<Texts/>\n" + Text("b", ""),
            "texts/b.xml:2: <text> stands after the end of <Texts>"},
        {"a file of another editor",
            "assets/texts/b.xml",
            std::string("\xFF\xFE<\0T\0", 6),
            "texts/b.xml:1: it is saved as UTF-16"},
        {"a list with commas",
            "assets/a.xml",
            "<RateUsConfig\nimpressions='12, 30'/>",
            "a.xml:1: '12, 30' needs ';' between its items, not ','"},
        {"a color twice",
            "assets/themes/more.xml",
            "<ThemeKeys><colors>\n<item key='a'>ink</item>\n<item key='a'>ink</item></colors></ThemeKeys>",
            "themes/more.xml:3: an earlier item has the key 'a', too"},
        {"a level that can't be read",
            "assets/levels/001.txt",
            "Easy\n╶──\n",
            "levels/001.txt:2: a line breaks off at column 3, row 1"},
        {"a day that no month has",
            "assets/dailychallenge/levels/02/030.txt",
            "Easy\n╶─▶\n",
            "levels/02/030.txt: no such day"},
        {"a month that no year has",
            "assets/dailychallenge/levels/2/014.txt",
            "Easy\n╶─▶\n",
            "levels/2: the months' folders are 01 to 12"},
        {"a letter that no font has",
            "assets/texts/b.xml",
            "<Texts>" + Text("b", "\u13A0") + "</Texts>",
            "texts/b.xml:1: fonts/"},
        {"a key in two files",
            "assets/texts/b.xml",
            "<Texts>" + Text("known", "{0}") + "</Texts>",
            "texts/b.xml:1: 'known' is in another file, too"},
        {"code asks for a text that isn't there",
            "src/More.cpp",
            "Skip('\"');\nLog(\"\\\"\");\nSetKey(isNew ? \"known\"_text : \"unknown\"_text)",
            "More.cpp:3: no text has the key 'unknown'"},
        {"so does a template",
            "assets/window.xml",
            "<Node>\n<Label/><LocalizedSdfTextField textKey=\"unknown\"/></Node>",
            "window.xml:2: no text has the key 'unknown'"},
        {"so does a window, under another name",
            "assets/window.xml",
            "<Node>\n<PageFrame titleKey=\"unknown\"/></Node>",
            "window.xml:2: no text has the key 'unknown'"},
        {"a template asks for a color that isn't there",
            "assets/window.xml",
            "<Node>\n<Image/><ThemedColor colorKey=\"pink\"/></Node>",
            "window.xml:2: no theme has the key 'pink'"},
        {"so does code",
            "src/More.cpp",
            "\nPaint(\"pink\"_color);",
            "More.cpp:2: no theme has the key 'pink'"},
        {"a table of colors that the catalog leaves out",
            "assets/themes/more.xml",
            "<ThemeKeys><colors>\n<item key='pink'>ink</item></colors></ThemeKeys>",
            "themes/more.xml:1: themes/catalog.xml doesn't name it"},
        {"nobody plays a sound",
            "assets/sounds/more.xml",
            "<SoundEngineSettingsScriptable><soundsModels>\n<item id='boo'/></soundsModels>"
            "</SoundEngineSettingsScriptable>",
            "sounds/more.xml:2: nobody plays the sound 'boo'"},
        {"a template with an unknown part",
            "assets/window.xml",
            "<Node>\n<Nothing/></Node>",
            "window.xml:2: "},
        {"a template that points nowhere",
            "assets/window.xml",
            "<Node><Button target='gone'/></Node>",
            "window.xml:1: "},
        {"a label that Arabic windows would mirror",
            "assets/window.xml",
            "<Node name='window'><Label/></Node>",
            "window.xml: no LocalizedSdfTextField beside the label of"},
        {"a record that nobody knows",
            "assets/thing.xml",
            "<Thing/>",
            "thing.xml:1: nothing is called <Thing>"},
        {"a picture that nobody uses",
            "assets/icons/star.svg",
            "<svg width='4' height='4'><path d='M0 0h4v4z'/></svg>",
            "icons/star.svg: nothing uses it"},
        {"a text that nobody shows",
            "assets/texts/b.xml",
            "<Texts>" + Text("b", "") + "</Texts>",
            "texts/b.xml:1: nobody shows 'b'"},
        {"a broken picture", "assets/a.png", "no picture", "a.png"},
        {"broken JSON", "assets/a.json", "{", "a.json: "},
    };
    for (const auto& [name, file, text, fault] : cases) {
        Write(file, text);
        const auto faults = Check();
        EXPECT_TRUE(std::ranges::any_of(faults,
            [fault = std::string(fault)](
                const std::string& found) { return found.find(fault) != found.npos; }))
            << name << ": " << testing::PrintToString(faults);
        std::filesystem::remove(_root / file);
        std::filesystem::remove(_root / "assets/dailychallenge/levels/2");
    }
    EXPECT_EQ(Check(), std::vector<std::string>{});
}

/// A language that is still to come hides nothing that is wrong.
TEST_F(ContentTest, AMissingLanguageIsOneLineAfterAllFaults) {
    Write("assets/texts/b.xml",
        "<Texts>\n<text key='month_02_day'><en>2</en></text>\n"
        "<text key='month_03_day'><en>3</en></text></Texts>");
    Write("assets/z.json", "{");
    const auto faults = Check();
    ASSERT_EQ(faults.size(), 3u) << testing::PrintToString(faults);
    EXPECT_TRUE(faults[0].starts_with("z.json: "));
    EXPECT_EQ(faults[1], "texts/b.xml:2: 2 texts have no de");
}

/// A server's words for languages that the game doesn't speak stay right when it learns one of them.
TEST_F(ContentTest, WordsForOtherLanguagesNeedNotHaveAll) {
    Write("assets/texts/b.xml", "<Texts><text key='month_02_day'><de>2</de><it>2</it></text></Texts>");
    EXPECT_EQ(Check(), std::vector<std::string>{});
}

/// Most rules need this file. The others still say what they find.
TEST_F(ContentTest, WithoutAListOfLanguagesAllElseIsChecked) {
    Write("assets/languages.xml", "<Languages>");
    Write("assets/window.xml", "<Node>\n<Image/><ThemedColor colorKey=\"pink\"/></Node>");
    EXPECT_EQ(Check(),
        (std::vector<std::string>{
            "languages.xml:1: <Languages> isn't closed", "window.xml:2: no theme has the key 'pink'"}));
}

/// A build goes by the exit code, not by what is printed.
TEST_F(ContentTest, TheToolFailsWhenSomethingIsWrong) {
    const auto check = [this] {
        return engine::RunProcess({FLETCH_PROGRAM, "content", "check", _root / "assets"});
    };
    EXPECT_EQ(check().ExitCode, 0);
    Write("assets/a.json", "{");
    const engine::ProcessResult faulty = check();
    EXPECT_EQ(faulty.ExitCode, 1);
    EXPECT_NE(faulty.Output.find("a.json: "), std::string::npos) << faulty.Output;
}

TEST_F(ContentTest, EveryThemeHasEveryColor) {
    Write("assets/themes/day.xml", Theme("day", "pink"));
    Write("assets/themes/keys.xml", Keys("title", "pink"));
    EXPECT_EQ(Check(),
        (std::vector<std::string>{"themes/day.xml:2: evening lacks the color 'pink'",
            "themes/evening.xml:2: day lacks the color 'ink'",
            "themes/keys.xml:2: 'title' leads to a color by its name, and evening lacks the color 'pink'",
            "themes/evening.xml:2: nobody asks for the color 'ink'"}));
}

/// Each would have left a player before an empty ground, or an event out of the game. All at once, since none
/// hides another one.
TEST(ShippedContent, MistakesAreNamedByFileAndLine) {
    const TempFolder folder;
    const std::filesystem::path real = engine::PathBook().Shipped, project = folder.Path();
    std::filesystem::copy(real, project / "assets", std::filesystem::copy_options::recursive);
    std::filesystem::create_directory_symlink(real.parent_path() / "src", project / "src");
    const struct {
        const char *File, *What, *With, *Fault;
    } cases[] = {
        {"screens/windows.xml",
            "screens/win/win_screen\"",
            "screens/wim/win_screen\"",
            "screens/windows.xml:18: no asset 'screens/wim/win_screen.xml'"},
        {"screens/windows.xml",
            "\"SplashWindowView",
            "\"SplashWindowVeiw",
            "screens/windows.xml:17: no component is called 'SplashWindowVeiw'; did you mean "
            "'SplashWindowView'?"},
        {"screens/windows.xml",
            "\"screens/settings/about\"",
            "\"screens/settings/options\"",
            "screens/windows.xml:6: the root of 'screens/settings/options' has no <AboutWindowController>"},
        {"screens/windows.xml",
            " template=\"banners/collect_screen\"",
            "",
            "screens/windows.xml:8: it needs a type and a template"},
        {"hub/windows.xml",
            "</phone>",
            "<item type=\"MeWindowView\" template=\"hub/me\"/></phone>",
            "hub/windows.xml:4: an earlier row is for MeWindowView, too"},
        {"proverb/windows.xml",
            "<item type=\"ProverbWindow\" template=\"proverb/window\"/>",
            "",
            "proverb/window.xml:1: no windows.xml names a template for <ProverbWindow>, so it never opens"},
        {"kit/dots.xml",
            "<Button target=\"active\"/>",
            "<Button/>",
            "kit/dots.xml:1: nobody sees a press on 'dots': its <Button> needs a target"},
        {"screens/settings/entries.xml",
            "about privacy_rights",
            "abuot privacy_rights",
            "screens/settings/entries.xml:3: no entry has the id 'abuot'; did you mean 'about'?"},
        {"screens/settings/entries.xml",
            "id=\"messages\"",
            "id=\"mesages\"",
            "screens/settings/options.xml:4: no entry has the id 'messages'; did you mean 'mesages'?"},
        {"screens/settings/entries.xml",
            "help messages",
            "sound messages",
            "screens/settings/entries.xml:3: 'sound' leads nowhere, and the hub has only rows that do"},
        {"screens/settings/entries.xml",
            "id=\"music\" row=\"kit/switch_row\"",
            "id=\"music\"",
            "screens/settings/entries.xml:6: 'music' switches something: it needs row=\"kit/switch_row\""},
        {"screens/settings/entries.xml",
            "\"US_CA\"",
            "\"US_CAL\"",
            "screens/settings/entries.xml:14: no region is called 'US_CAL'"},
        {"screens/settings/entries.xml",
            "https://example.com/terms",
            "example.com/terms",
            "screens/settings/entries.xml:23: 'example.com/terms' doesn't begin with https://"},
        {"screens/settings/entries.xml",
            "privacy_rights privacy_preferences",
            "privacy_rights privacy_rights",
            "screens/settings/entries.xml:3: the hub has 'privacy_rights' twice"},
        {"screens/settings/entries.xml",
            "example.com/licenses",
            "example.com/our licenses",
            "screens/settings/entries.xml:25: 'https://example.com/our licenses' has a space in it"},
        {"dailychallenge/windows.xml",
            "<phone>\n    <item type=\"CalendarWindow\" template=\"dailychallenge/calendar\"/>",
            "<phone>",
            "dailychallenge/windows.xml:7: phones have no CalendarWindow"},
        {"awards/settings.xml",
            "\"silver\"",
            "\"gold\"",
            "awards/settings.xml:7: an earlier item has the crownType 'gold', too"},
        {"languages.xml",
            "\"pt; pt-br\"",
            "\"pt; es\"",
            "languages.xml:7: an earlier language serves 'es', too"},
        {"languages.xml", " isDefault=\"true\"", "", "languages.xml:2: exactly one language must be"},
        {"languages.xml",
            "serves=\"de\"",
            "",
            "languages.xml:5: no device gets 'de', because it serves none"},
        {"languages.xml",
            "numberGroupSeparator=\".\"",
            "numberGroupSeparator=\"\"",
            "languages.xml:5: 'de' separates thousands and decimals alike, by ','"},
        {"gallery/avatars/avatars/settings.xml",
            "first=\"13\"",
            "first=\"17\"",
            "gallery/avatars/avatars/settings.xml:2: new players can't have the avatar 17"},
        {"screens/rewarded/rewards.xml",
            "key=\"game_hint\"",
            "key=\"game_hnit\"",
            "screens/rewarded/rewards.xml:15: the game asks for no reward 'game_hnit'"},
        {"screens/rewarded/rewards.xml",
            "countRewards=\"",
            "countRewards=\"-",
            "screens/rewarded/rewards.xml:4: countRewards is 1 or more"},
        {"themes/evening.xml",
            "\"evening\"",
            "\"night\"",
            "themes/evening.xml:2: its themeName should be \"evening\""},
        {"themes/catalog.xml",
            "themes/keys/game;",
            "",
            "themes/keys/game.xml:1: themes/catalog.xml doesn't name it"},
    };
    for (const auto& [file, what, with, fault] : cases) {
        std::stringstream text;
        text << std::ifstream(project / "assets" / file).rdbuf();
        std::string changed = text.str();
        const std::size_t at = changed.find(what);
        ASSERT_NE(at, changed.npos) << what;
        std::ofstream(project / "assets" / file) << changed.replace(at, std::string_view(what).size(), with);
    }
    std::string all;
    const Findings found = CheckContent(project / "assets");
    for (const std::string& one : found.Faults()) all += one + "\n";
    for (const auto& row : cases) EXPECT_NE(all.find(row.Fault), all.npos) << row.Fault << "\n" << all;
}

/// Players would look for their awards in vain.
TEST(ShippedContent, MistakesInTheListOfAwardsAreNamed) {
    const engine::Singletons files;
    const TempFolder temp;
    const std::filesystem::path folder = temp.Path(), file = folder / "catalog.xml";
    std::filesystem::copy(engine::PathBook().Shipped.parent_path() / "content/awards", folder);
    std::stringstream text;
    text << std::ifstream(file).rdbuf();
    const std::string book = text.str().substr(text.str().find("<AwardBook"));  // its comment may grow
    EXPECT_EQ(CheckAwardBook(folder).Faults(), std::vector<std::string>{});
    const struct {
        const char *What, *With, *Fault;
    } cases[] = {
        {"\"2024\"", "\"24\"", "catalog.xml:1: firstYear is no year of the game"},
        {"lastDay=\"0\"", "lastDay=\"7\"", "catalog.xml:4: lastDay is 0 for Sunday to 6 for Saturday"},
        {"lastDay=\"0\"", "lastDay=\"4\"", "catalog.xml:4: an earlier tournament ends on that day, too"},
        {"weekend-silver", "wekend-silver", "catalog.xml:4: there is no medal-wekend-silver.svg"},
        {"cup-{0:00}", "cop-{0:00}", "catalog.xml:1: there is no cop-01.svg"},
        {"</tournaments>", "", "catalog.xml:2: <tournaments> isn't closed"},
    };
    for (const auto& [what, with, fault] : cases) {
        std::string changed = book;
        std::ofstream(file) << changed.replace(changed.find(what), std::string_view(what).size(), with);
        const auto found = CheckAwardBook(folder).Faults();
        ASSERT_EQ(found.size(), 1u) << fault;
        EXPECT_TRUE(found.front().starts_with(fault)) << found.front();
    }
}

}  // namespace
}  // namespace tools
