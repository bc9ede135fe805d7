#include "core/RegisterTypes.h"
#include "core/data/Outside.h"
#include "core/localization/ArabicFixer.h"
#include "core/localization/AsWritten.h"
#include "core/localization/LocalizedSdfTextField.h"
#include "core/localization/SdfFontsController.h"
#include "engine/base/Format.h"
#include "engine/base/Utf8.h"
#include "engine/data/Files.h"
#include "engine/data/Zip.h"
#include "engine/debug/TestApp.h"
#include "engine/scene/Template.h"
#include "engine/text/TextInput.h"
#include "tests/core/TestServices.h"

#include <SDL_keycode.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>

namespace core {
namespace {

/// A window as screens have them: for Arabic the whole of it is mirrored.
/// To look at its pictures: FLETCH_SHOTS=FOLDER core_tests --gtest_filter='LabelTest.*'
class LabelTest : public testing::Test {
protected:
    LabelTest() {
        RegisterTypes();
        _services->Bind(std::make_unique<SdfFontsController>());
        _texts = &_services->Bind(std::make_unique<LocalizationController>());
    }
    engine::Node& Show(const std::string& content) {
        const auto screen =
            engine::ReadTemplate("<Node><Rect/><CanvasScaler/><Canvas/><Node name='window'>"
                                 "<Rect anchors='0 0 1 1' size='0 0'/><Image color='#F4EFE6'/>" +
                                     content + "</Node></Node>",
                "test");
        if (!screen) throw std::runtime_error(screen.Fault());
        return *engine::Instantiate(**screen).Find("window");
    }
    /// The picture after the language was switched while the window stands there.
    std::string Speak(engine::Node& window, const std::string& language) {
        _texts->SetLanguage(language);
        window.Scale.X = _texts->IsArabic() ? -1.f : 1.f;
        _app.Step();
        const char* folder = std::getenv("FLETCH_SHOTS");
        const std::string test = testing::UnitTest::GetInstance()->current_test_info()->name();
        const std::string file = (folder ? folder : _app.Data()) + "/" + test + "_" + language + ".png";
        _app.Shot(file);
        return *engine::Files().Read(file);
    }

    engine::TestApp _app;
    TestServices _services;
    LocalizationController* _texts = nullptr;
};

/// How a label's letters stand on the screen, in world units.
struct Seen {
    float Left = 1e9f, Right = -1e9f;
    bool IsReadable = true;  // no letter is mirrored
};
Seen Look(const engine::Node& node) {
    Seen seen;
    const engine::MeshBuilder& mesh = node.Get<engine::Label>()->BuiltMesh();
    for (std::size_t i = 0; i + 3 < mesh.Vertices.size();
         i += 4) {  // bottom left and top right of each letter
        const float from = node.ToWorld(mesh.Vertices[i].Position).X;
        const float to = node.ToWorld(mesh.Vertices[i + 2].Position).X;
        seen.Left = std::min({seen.Left, from, to});
        seen.Right = std::max({seen.Right, from, to});
        seen.IsReadable = seen.IsReadable && to > from;
    }
    return seen;
}

TEST_F(LabelTest, TheCaretStandsWhereTheTypedTextGoesOn) {
    engine::Node& window = Show(R"(
        <Node name='field'><Rect anchors='0 0.5 1 0.5' size='-32 48'/><Image color='#FFFFFF'/>
          <TextInput label='text' caret='text/caret'/>
          <Node name='text'><Rect anchors='0 0 1 1' size='-32 0'/><Label color='#333333' align='left|middle'/>
            <LocalizedSdfTextField fontStyle='bodyDefault'/>
            <Node name='caret'><Rect size='2 0'/><Image color='#C8553D'/></Node></Node></Node>)");
    auto& input = *window.Find("field")->Get<engine::TextInput>();
    const engine::Node& text = *window.Find("field/text");
    const struct {
        const char *Name, *Language, *Typed;
        bool IsFromRight;
    } cases[] = {{"Latin", "en", "Ann", false},
        {"Arabic", "ar", "سارة", true},
        {"Arabic in a Latin game", "en", "سارة", true},
        {"Latin in an Arabic game", "ar", "Ann", false},
        {"with a number", "ar", "سارة 12", true}};
    for (const auto& [name, language, typed, isFromRight] : cases) {
        SCOPED_TRACE(name);
        input.SetValue("");
        Speak(window, language);
        _app.Tap(input.GetNode());
        const float unit = std::abs(text.ToWorld({1, 0}).X - text.WorldPosition().X);
        const auto caret = [&] {  // units from the field's middle, on the screen
            _app.Step();
            return (text.Find("caret")->WorldPosition().X - text.WorldPosition().X) / unit;
        };
        const float side = engine::RectOf(text).Width() / 2;
        EXPECT_NEAR(caret(), language == std::string("ar") ? side : -side, 2) << "nothing is typed yet";
        _app.Type(typed);
        const float end = caret();
        const Seen seen = Look(text);
        const float left = (seen.Left - text.WorldPosition().X) / unit;
        const float right = (seen.Right - text.WorldPosition().X) / unit;
        EXPECT_TRUE(seen.IsReadable);
        EXPECT_NEAR(end, isFromRight ? left : right, 4);
        _app.Key(isFromRight ? SDLK_RIGHT : SDLK_LEFT);
        EXPECT_EQ(input.Caret() + 1, engine::FromUtf8(typed).size());
        _app.Key(SDLK_HOME);
        EXPECT_NEAR(caret(), isFromRight ? right : left, 4);
        const engine::Vec2 middle = engine::MiddleOf(text);
        _app.Tap({middle.X + end, middle.Y});
        EXPECT_EQ(input.Caret(), engine::FromUtf8(typed).size()) << "behind what is there";
    }
}

TEST_F(LabelTest, AWindowFollowsTheLanguageAndStaysReadableWhenMirrored) {
    engine::Node& window = Show(R"(
        <Node name='title'><Rect anchors='0 1 1 1' pos='0 -140' size='-32 40'/>
          <Label color='#333333' align='left|middle'/>
          <LocalizedSdfTextField textKey='second_chance_title' fontStyle='title1Bold'/></Node>
        <Node name='text'><Rect anchors='0 1 0 1' pos='136 -240' size='240 120'/>
          <Label color='#333333' align='left|top'/><LocalizedSdfTextField textKey='second_chance_text'/></Node>
        <Node name='level'><Rect anchors='0 1 1 1' pos='0 -340' size='-32 40'/>
          <Label color='#333333'/><LocalizedSdfTextField fontStyle='headlineBold'/></Node>
        <Node name='clock'><Rect anchors='0 1 0 1' pos='60 -420' size='48 48'/>
          <Image sprite='icons/clock-face.svg' color='#333333'/><LocalizedRectTransform/></Node>
        <Node name='button'><Rect anchors='1 1 1 1' pos='-120 -420' size='200 60'/><Image color='#3B6FD8'/>
          <Node name='text'><Rect anchors='0 0 1 1' size='0 0'/><Label align='center|middle'/>
            <LocalizedSdfTextField textKey='second_chance_button' fontStyle='headlineBold'/></Node></Node>)");
    const engine::Node& level = *window.Find("level");
    level.Get<LocalizedSdfTextField>()->SetKey("game_screen_level_nr"_text, {"125"});

    const std::string english = Speak(window, "en");
    const Seen titleInEnglish = Look(*window.Find("title"));
    for (const char* language : {"de", "es", "pt", "zh", "ar"}) {
        SCOPED_TRACE(language);
        EXPECT_NE(Speak(window, language), english);
        for (const engine::Label* label : window.AllBelow<engine::Label>()) {
            EXPECT_TRUE(Look(label->GetNode()).IsReadable) << label->Text;
        }
    }
    const Seen title = Look(*window.Find("title"));
    EXPECT_NEAR(title.Right, -titleInEnglish.Left, 0.05) << "Arabic begins where English ends";
    EXPECT_EQ(level.Get<engine::Label>()->Text, FixArabic("المستوى ١٢٥")) << "with its own digits";
    EXPECT_EQ(Speak(window, "en"), english) << "nothing is left of the other languages";
}

TEST_F(LabelTest, EveryStyleHasItsFont) {
    std::string labels;
    int count = 0;
    for (const auto& style : engine::NamesOf<ProjectFontStyle>()) {
        labels += engine::Format("<Node name='{0}'><Rect anchors='0 1 0 1' pos='{1} {2}' size='170 40'/>"
                                 "<Label color='#333333' wrap='false'/>"
                                 "<LocalizedSdfTextField textKey='game_screen_hint' fontStyle='{0}'/></Node>",
            style.Name,
            count % 2 ? 280 : 100,
            -80 - count / 2 * 36);
        ++count;
    }
    EXPECT_EQ(count, 39);
    engine::Node& window = Show(labels);
    Speak(window, "en");
    for (const engine::Label* label : window.AllBelow<engine::Label>()) {
        EXPECT_TRUE(label->Font && label->LineHeight > label->Size) << label->GetNode().Name;
    }
    Speak(window, "ar");
}

/// A cache that has the package only after it was asked to fetch it.
class FontCache final : public IFontPackages {
public:
    std::optional<engine::Path> Find(const std::string&) override { return File; }
    void Fetch(const std::string&, const engine::Tracked&, std::function<void()> done) override {
        Done = std::move(done);
    }
    void Drop(const std::string&) override { File.reset(); }
    std::optional<engine::Path> File;
    std::function<void()> Done;
};

TEST_F(LabelTest, FontsThatAreFetchedReplaceThePackedOnesWhenTheyCome) {
    FontCache cache;
    ContextBase context;
    ProjectContext::RegisterContext(context);
    context.Bind<IFontPackages>(cache);
    SdfFontsSettings settings;
    settings.Fonts = {{{"ar"}, engine::Lazy<SdfFontFile>("fonts/styles"), "fonts_ar"},
        {{"en"}, engine::Lazy<SdfFontFile>("fonts/styles"), {}}};
    SdfFontsController fonts(settings);
    int updates = 0;
    fonts.FontsUpdated.Add(_app.Device(), [&] { ++updates; });
    fonts.Initialize();
    EXPECT_EQ(updates, 1);
    _texts->SetLanguage("ar");
    EXPECT_EQ(updates, 2);
    ASSERT_TRUE(cache.Done);
    EXPECT_EQ(fonts.GetFont(ProjectFontStyle::BodyDefault)->FontSize, 17)
        << "the packed ones serve meanwhile";

    engine::ZipWriter zip;
    zip.Add("styles.xml",
        "<SdfFontFile><fonts><item style='bodyDefault' asset='fonts/bold' "
        "fontSize='21'/></fonts></SdfFontFile>");
    const engine::Path file = engine::Path(_app.Data()) / "fonts.zip";
    ASSERT_TRUE(engine::Files().Write(file, zip.Finish()));
    cache.File = file;
    cache.Done();
    EXPECT_EQ(updates, 3);
    EXPECT_EQ(fonts.GetFont(ProjectFontStyle::BodyDefault)->FontSize, 21);
    _texts->SetLanguage("de");
    EXPECT_FALSE(fonts.GetFont(ProjectFontStyle::BodyDefault)) << "nobody serves German here";

    std::string reported;
    TheOutside().SendEvent = [&](const std::string& event, const EventTexts& texts) {
        reported = event + ": " + texts.back().second;
    };
    ASSERT_TRUE(engine::Files().Write(file, "no package"));
    _texts->SetLanguage("ar");
    _app.Step();
    EXPECT_EQ(reported, "game_handled_exception: Can't parse font bundle with WHARF id: fonts_ar");
    EXPECT_EQ(fonts.GetFont(ProjectFontStyle::BodyDefault)->FontSize, 17);
    EXPECT_FALSE(cache.File) << "a broken package is thrown away";
}

TEST_F(LabelTest, OnlyTheGamesOwnTextsHaveMarkup) {
    engine::Node& label =
        *Show("<Node name='name'><Rect/><Label/><LocalizedSdfTextField/></Node>").Find("name");
    auto& field = *label.Get<LocalizedSdfTextField>();
    field.SetText("Boss");
    const float width = label.Get<engine::Label>()->PreferredWidth();
    field.SetText("<size=1>Boss");
    EXPECT_LT(label.Get<engine::Label>()->PreferredWidth(), width);
    ShowAsWritten(field, "<size=1>Boss");
    EXPECT_GT(label.Get<engine::Label>()->PreferredWidth(), width);
    ShowAsWritten(field, "Bo\nss");
    EXPECT_EQ(field.Get<engine::Label>()->Text, "Bo ss") << "a name has one line";
    EXPECT_EQ(GetTwoLinesUsername("Ann Mary Lee"), "Ann\nMary Lee");
    EXPECT_EQ(GetTwoLinesUsername("Ann"), "Ann");
}

// Players write their names as they do, whatever language the game speaks.
TEST_F(LabelTest, NamesAreReadAsTheirLettersWant) {
    const std::string muhammad = "\u0645\u062D\u0645\u062F";
    const struct {
        const char *Name, *Language;
        std::string Text, Shown;
        bool IsFromRight;
    } cases[] = {
        {"an Arabic name in an English game", "en", muhammad, muhammad, true},
        {"in the middle of an English line", "en", "Ann & " + muhammad, "Ann & " + muhammad, false},
        {"an English name in an Arabic game", "ar", "Ann 3!", "Ann 3!", false},
        {"a number in an Arabic game", "ar", "31", "\u0663\u0661", true},
    };
    engine::Node& label =
        *Show("<Node name='name'><Rect/><Label/><LocalizedSdfTextField/></Node>").Find("name");
    for (const auto& [name, language, text, shown, isFromRight] : cases) {
        SCOPED_TRACE(name);
        _texts->SetLanguage(language);
        label.Get<LocalizedSdfTextField>()->SetText(text);
        EXPECT_EQ(label.Get<engine::Label>()->Text, shown);
        EXPECT_EQ(label.Get<engine::Label>()->RightToLeft, isFromRight);
    }
}

TEST_F(LabelTest, ALabelTakesTextsThatComeAfterIt) {
    engine::Node& window =
        Show("<Node name='text'><Rect/><Label/><LocalizedSdfTextField textKey='late'/></Node>");
    const engine::Label& label = *window.Find("text")->Get<engine::Label>();
    const auto package = TextTable::Read("<Texts><text key='late'><en>Here</en></text></Texts>", "late.xml");
    _texts->TryAddAdditionalProvider({"Package", "Late", 0, std::make_shared<TextTable>(*package)});
    EXPECT_EQ(label.Text, "");
    _texts->UpdateTextComponents();
    EXPECT_EQ(label.Text, "Here");
}

TEST_F(LabelTest, APackageWithoutArabicIsReadInItsOwnOrder) {
    const auto package = TextTable::Read("<Texts><text key='won'><en>{0} won!</en></text></Texts>", "en.xml");
    _texts->TryAddAdditionalProvider({"Package", "English", 0, std::make_shared<TextTable>(*package)});
    engine::Node& node =
        *Show("<Node name='text'><Rect/><Label/><LocalizedSdfTextField/></Node>").Find("text");
    const engine::Label& label = *node.Get<engine::Label>();
    for (const auto& [language, shown] : {std::pair("en", "سارة 3 won!"), std::pair("ar", "سارة ٣ won!")}) {
        _texts->SetLanguage(language);
        node.Get<LocalizedSdfTextField>()->SetKey("won"_text, {"سارة 3"});
        EXPECT_EQ(label.Text, shown);
        EXPECT_FALSE(label.RightToLeft) << language;
    }
}

}  // namespace
}  // namespace core
