#include "TempFolder.h"
#include "engine/data/Paths.h"
#include "engine/run/Tasks.h"
#include "tools/content/ContentCheck.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>

namespace tools {
namespace {

/// A small game: its fonts and languages are the real ones.
class ContentTest : public testing::Test {
protected:
    ContentTest() {
        const std::filesystem::path real = engine::PathBook().Shipped;  // there is no app here
        std::filesystem::create_directories(_root / "assets");
        std::filesystem::copy(real / "fonts", _root / "assets/fonts");
        std::filesystem::copy(real / "languages.xml", _root / "assets/languages.xml");
        Write("assets/themes/catalog.xml",
            "<ThemesCatalog themes='themes/day; themes/evening' settings='themes/keys'/>");
        Write("assets/themes/day.xml", Theme("day", "ink"));
        Write("assets/themes/evening.xml", Theme("evening", "ink"));
        Write("assets/themes/keys.xml", Keys("title", "ink"));
        Write("src/Paint.h", "Paint(\"title\"_color);");
        Write("src/Code.cpp", "SetKey(\"known\"_text); SetKey(Format(\"month_{0:00}_day\", 1));");
        Write("assets/texts/a.xml", "<Texts>" + Text("known", "{0}") + Text("month_01_day", "") + "</Texts>");
    }

    static std::string Text(const std::string& key, const std::string& text) {
        std::string all = "<text key='" + key + "'>";
        for (const char* code : {"en", "de", "es", "pt", "zh", "ar"}) {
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
    const std::filesystem::path _root = _folder.Path();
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
        {"nobody asks for a color",
            "assets/themes/more.xml",
            "<ThemeKeys><colors>\n<item key='pink'>ink</item></colors></ThemeKeys>",
            "themes/more.xml:2: nobody asks for the color 'pink'"},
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
        {"a broken picture", "assets/a.png", "no picture", "a.png"},
        {"broken JSON", "assets/a.json", "{", "a.json: "},
    };
    for (const auto& [name, file, text, fault] : cases) {
        Write(file, text);
        const auto faults = Check();
        EXPECT_TRUE(std::any_of(faults.begin(),
            faults.end(),
            [fault = std::string(fault)](
                const std::string& found) { return found.find(fault) != found.npos; }))
            << name << ": " << testing::PrintToString(faults);
        std::filesystem::remove(_root / file);
    }
    EXPECT_EQ(Check(), std::vector<std::string>{});
}

/// A language that is still to come hides nothing that is wrong.
TEST_F(ContentTest, AMissingLanguageIsOneLineAfterAllFaults) {
    Write("assets/texts/b.xml",
        "<Texts>\n<text key='one'><en>1</en></text>\n<text key='two'><en>2</en></text></Texts>");
    Write("assets/z.json", "{");
    const auto faults = Check();
    ASSERT_EQ(faults.size(), 6u) << testing::PrintToString(faults);
    EXPECT_TRUE(faults[0].starts_with("z.json: "));
    EXPECT_EQ(faults[1], "texts/b.xml:2: 2 texts have no ar");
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
    EXPECT_TRUE(faulty.Output.starts_with("a.json: ")) << faulty.Output;
}

TEST_F(ContentTest, EveryThemeHasEveryColor) {
    Write("assets/themes/day.xml", Theme("day", "pink"));
    Write("assets/themes/keys.xml", Keys("title", "pink"));
    EXPECT_EQ(Check(),
        (std::vector<std::string>{"themes/day.xml:2: evening lacks the color 'pink'",
            "themes/evening.xml:2: day lacks the color 'ink'",
            "themes/keys.xml:2: evening lacks the color 'pink'",
            "themes/evening.xml:2: nobody asks for the color 'ink'"}));
}

}  // namespace
}  // namespace tools
