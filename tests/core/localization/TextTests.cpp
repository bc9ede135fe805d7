#include "core/RegisterTypes.h"
#include "core/data/Outside.h"
#include "core/localization/LocalizationController.h"
#include "core/localization/LocalizationData.h"
#include "core/serializer/Records.h"
#include "engine/assets/Assets.h"
#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Paths.h"
#include "engine/debug/TestApp.h"

#include <gtest/gtest.h>

namespace core {
namespace {

TEST(Languages, ServeTheDeviceAsWellAsTheyCan) {
    Languages languages;
    for (const char* serves : {"en", "pt", "pt-br", "en-gb", "zh-hans", "zh-hant", "fr-ca"}) {
        languages.List.push_back({.Code = serves, .Serves = {serves}});
    }
    const struct {
        const char* Name;
        std::vector<std::string> Device;
        const char* Chosen;
    } cases[] = {
        {"exactly", {"pt-BR", "en-US"}, "pt-br"},
        {"the language without a country before another country", {"en-US"}, "en"},
        {"the script before the country", {"zh-Hant-CN"}, "zh-hant"},
        {"by the name that packages use", {"zhhant"}, "zh-hant"},
        {"another country when there is nothing better", {"fr-FR"}, "fr-ca"},
        {"the second choice of the device", {"ja", "pt_PT"}, "pt"},
        {"none: the default", {"ja"}, "en"},
        {"a device that says nothing", {}, "en"},
        {"without a font: the second choice of the device", {"zh-Hans", "fr"}, "fr-ca"},
        {"without a font and another choice: the default", {"zh-Hans"}, "en"},
    };
    const auto hasFont = [](const Language& language) { return language.Code != "zh-hans"; };
    for (const auto& [name, device, chosen] : cases) {
        EXPECT_EQ(languages.Choose(device, hasFont).Code, chosen) << name;
    }
    const auto hasAny = [](const Language&) { return true; };
    EXPECT_EQ(languages.Choose({"zh"}, hasAny).Code, "zh-hant");
    EXPECT_EQ(languages.ChooseByCode("zh", hasAny).Code, "zh-hans") << "the first one that begins so";
    EXPECT_EQ(languages.ChooseByCode("zhhant", hasAny).Code, "zh-hant");
    EXPECT_EQ(languages.ChooseByCode("zh", hasFont).Code, "en");
}

TEST(TextTable, ReadsItsThreeForms) {
    const auto xml =
        TextTable::Read("<Texts><text key='a'><en>Hi</en><de>Hallo</de></text></Texts>", "texts/test.xml");
    ASSERT_TRUE(xml) << xml.Fault();
    EXPECT_EQ(*xml->Find("a", "de"), "Hallo");
    EXPECT_EQ(*xml->Find("a", "fr"), "Hi") << "the first text where one is missing";
    EXPECT_FALSE(xml->Find("b", "en"));

    const auto json = TextTable::Read(
        R"({"LocalizationList":[{"Key":"","Value":""},{"Key":"a","Value":"x"},{"Key":"","Value":""}],"More":1})",
        "t.json");
    ASSERT_TRUE(json) << json.Fault();
    EXPECT_EQ(*json->Find("a", "de"), "x");

    LocalizationData data;
    data.LocalizationList.push_back({"a", "x"});
    data.LocalizationList.push_back({"b", ""});
    const auto bytes = WriteRecord(data);
    ASSERT_TRUE(bytes);
    EXPECT_EQ(bytes->substr(19, 11), std::string("\x01\x01\x01\xD2\x02\x02\x02\x01\xD0\x02\xD0", 11))
        << "the description that all such tables carry";
    const auto binary = TextTable::Read(*bytes, "t.bytes");
    ASSERT_TRUE(binary) << binary.Fault();
    EXPECT_EQ(*binary->Find("b", "de"), "");
}

TEST(TextTable, GivesThePlayerTheNearestLanguage) {
    const auto table = TextTable::Read(
        "<Texts><text key='few'><en>English</en><fil>Filipino</fil><ptbr>Brazilian</ptbr>"
        "<zhhant>Traditional</zhhant></text>"
        "<text key='both'><en>English</en><ptbr>Brazilian</ptbr><pt>European</pt></text></Texts>",
        "test.xml");
    ASSERT_TRUE(table) << table.Fault();
    const struct {
        const char *Game, *Key, *Text;
    } cases[] = {{"zh", "few", "Traditional"},
        {"zh-Hans-CN", "few", "Traditional"},
        {"pt", "few", "Brazilian"},
        {"pt", "both", "European"},
        {"pt-br", "both", "Brazilian"},
        {"pt-ao", "both", "European"},
        {"fi", "few", "English"},
        {"de", "few", "English"}};
    for (const auto& [game, key, text] : cases)
        EXPECT_EQ(*table->Find(key, game), text) << game << ' ' << key;
}

TEST(TextTable, RefusesWhatWouldLoseTexts) {
    const struct {
        const char* Name;
        std::string Text;
        const char* File;
        const char* Fault;
    } cases[] = {
        {"a key that is there twice",
            "<Texts>\n<text key='a'><en>1</en></text>\n<text key='a'><en>2</en></text></Texts>",
            "t.xml",
            "t.xml:3: 'a' is there twice"},
        {"a language that is there twice",
            "<Texts><text key='a'><en>1</en><en>2</en></text></Texts>",
            "t.xml",
            "t.xml:1: 'a' has two texts in en"},
        {"a word in a tag, which nobody would show",
            "<Texts><text key='a'><en><b>One</b> day</en></text></Texts>",
            "t.xml",
            "t.xml:1: 'a' has <b> in it, and texts are plain"},
        {"no key", "<Texts><text><en>1</en></text></Texts>", "t.xml", "t.xml:1: a text needs a key"},
        {"the same in JSON",
            R"({"LocalizationList":[{"Key":"a","Value":"1"},{"Key":"a","Value":"2"}]})",
            "t.json",
            "'a' is there twice"},
    };
    for (const auto& [name, text, file, fault] : cases) {
        const auto table = TextTable::Read(text, file);
        ASSERT_FALSE(table) << name;
        EXPECT_EQ(table.Fault(), fault) << name;
    }
    EXPECT_FALSE(TextTable::Read("\x02", "t.bytes"));
}

TEST(TextTable, OneTextThatIsTooLongDoesNotCostTheOthers) {
    const std::string book(5000, 'x');
    const struct {
        std::string Text;
        const char* File;
        const char* LeftOut;
    } cases[] = {
        {"<Texts><text key='a'><en>1</en><de>" + book +
                "</de></text>\n<text key='b'><en>2</en></text></Texts>",
            "t.xml",
            "t.xml:1: 'a' is too long a text"},
        {R"({"LocalizationList":[{"Key":"a","Value":")" + book + R"("},{"Key":"b","Value":"2"}]})",
            "t.json",
            "'a' is too long a text"},
    };
    const engine::TestApp app;
    engine::Log().Silent = true;
    for (const auto& [text, file, leftOut] : cases) {
        const auto table = TextTable::Read(text, file);
        ASSERT_TRUE(table) << table.Fault();
        EXPECT_EQ(table->LeftOut(), std::vector<std::string>{leftOut});
        EXPECT_FALSE(table->Find("a", "en"));
        EXPECT_EQ(*table->Find("b", "en"), "2");
    }
}

std::shared_ptr<const TextTable> Table(const char* text) {
    return std::make_shared<TextTable>(*TextTable::Read(text, "test.xml"));
}

TEST(LocalizationController, AsksTheGameFirstAndThenWhatFeaturesBring) {
    engine::TestApp app({.Language = "de-AT"});
    RegisterTypes();
    Languages languages = engine::Assets().Copy<Languages>("languages");
    LocalizationController texts(
        languages, {Table("<Texts><text key='a'><en>Hi</en><de>Hallo</de><ar>أهلا</ar></text></Texts>")});
    int changes = 0;
    texts.OnLanguageChange.Add(app.Device(), [&] { ++changes; });
    texts.Initialize();
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(texts.GetValueByKey("a"_text), "Hallo");
    EXPECT_EQ(texts.FormatNumber(-1234567), "-1.234.567");
    EXPECT_EQ(texts.FormatNumber(-123), "-123");
    EXPECT_EQ(texts.FormatNumber(1.5, "N1"), "1,5");
    EXPECT_EQ(texts.FormatNumber(-1234567.891, "N2"), "-1.234.567,89");
    EXPECT_EQ(texts.FormatNumber(9007199254740993, "N0"), "9.007.199.254.740.993");

    const auto add = [&](const char* type, const char* name, int priority, const char* text) {
        return texts.TryAddAdditionalProvider({type, name, priority, Table(text)});
    };
    EXPECT_TRUE(add("Event", "1", 0, "<Texts><text key='b'><en>low</en></text></Texts>"));
    EXPECT_TRUE(add("Event", "2", 5, "<Texts><text key='b'><en>high</en></text></Texts>"));
    EXPECT_TRUE(add("Cup", "1", 9, "<Texts><text key='a'><en>cup</en></text></Texts>"));
    EXPECT_FALSE(add("Cup", "1", 9, "<Texts><text key='c'><en>c</en></text></Texts>"))
        << "the same name again";
    EXPECT_FALSE(add("Cup", "2", 9, "<Texts/>")) << "no texts";
    EXPECT_EQ(texts.GetValueByKey("b"_text), "high");
    EXPECT_EQ(texts.GetValueByKey("a"_text), "Hallo");
    EXPECT_EQ(texts.GetValueByKey("a"_text, "Cup", false), "cup");
    EXPECT_EQ(texts.GetValueByKey("a"_text, "Event", false), "");
    EXPECT_EQ(texts.GetValueByKey("a"_text, "Event", true), "Hallo");
    EXPECT_TRUE(texts.HasProvider("Event", "2"));
    EXPECT_FALSE(texts.HasProvider("Cup", "2"));
    EXPECT_TRUE(texts.TryRemoveProvider("Event"));
    EXPECT_FALSE(texts.HasProvider("Event"));

    texts.SetLanguage("ar-EG");
    texts.SetLanguage("ar");
    EXPECT_EQ(changes, 2) << "once for the same language";
    EXPECT_EQ(texts.GetValueByKey("a"_text), "أهلا");
    EXPECT_TRUE(texts.IsArabic());
}

TEST(LocalizationController, SeparatesNumbersAsInEnglishIfItsLanguageNamesNothingForIt) {
    engine::TestApp app({.Language = "fr"});
    RegisterTypes();
    engine::Paths().ShippedFirst = app.Data();
    ASSERT_TRUE(engine::Files().Write(engine::Path(app.Data()) / "languages.xml",
        "<Languages><languages><item code='fr' serves='fr' numberGroupSeparator='' "
        "numberDecimalSeparator=''/></languages></Languages>"));
    EXPECT_EQ(LocalizationController().FormatNumber(1234.5, "N1"), "1,234.5");
}

TEST(LocalizationController, PassesOverALanguageWithoutFontsAndReportsIt) {
    engine::TestApp app({.Language = "zh-CN"});
    RegisterTypes();
    engine::Paths().ShippedFirst = app.Data();
    ASSERT_TRUE(engine::Files().Write(engine::Path(app.Data()) / "fonts/languages.xml",
        "<SdfFontsSettings><fonts><item languages='en; de' "
        "file='fonts/styles'/></fonts></SdfFontsSettings>"));
    std::string reports;
    TheOutside().SendEvent = [&](const std::string& event, const EventTexts& texts) {
        reports += event;
        for (const auto& [key, text] : texts) reports += " " + key + "=" + text;
        reports += '\n';
    };
    const auto report = [](const std::string& language) {
        return "game_handled_exception module=localization version=2.4.2 source=LocalizationSettingsChecker "
               "reason=invalid_value subject=SdfFontsControllerSettings message=HasFontForCode " +
               language + " - false. Need to fix settings\n";
    };
    LocalizationController texts;
    EXPECT_EQ(texts.GetActual(), "en");
    texts.SetLanguage("de");
    EXPECT_EQ(texts.GetActual(), "de");
    texts.SetLanguage("ar");
    EXPECT_EQ(texts.GetActual(), "en");
    EXPECT_EQ(reports, report("zh") + report("ar"));
}

TEST(LocalizationController, SpeaksTheGamesOwnTextsEvenIfOneFileIsDamaged) {
    engine::TestApp app({.Language = "es-MX"});
    engine::Log().Silent = true;
    RegisterTypes();
    engine::Paths().ShippedFirst = app.Data();
    ASSERT_TRUE(engine::Files().Write(engine::Path(app.Data()) / "texts/awards.xml", "<Texts><text"));
    const LocalizationController texts;
    EXPECT_EQ(texts.GetActual(), "es");
    EXPECT_EQ(texts.GetValueByKey("common_cancel"_text), "Cancelar");
}

}  // namespace
}  // namespace core
