#include "core/RegisterTypes.h"
#include "core/data/ApplicationUtils.h"
#include "core/data/Outside.h"
#include "core/data/StoredPrefsDataProvider.h"
#include "core/runtime/FeatureScope.h"
#include "engine/assets/Assets.h"
#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Settings.h"
#include "engine/debug/TestApp.h"
#include "engine/draw/Image.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "tests/TempFolder.h"
#include "ui/RegisterTypes.h"
#include "ui/effects/UIGradientImageEffect.h"
#include "ui/themes/ThemeManager.h"
#include "ui/themes/ThemedComponents.h"

#include <gtest/gtest.h>

namespace ui {
namespace {

/// The game's own themes.
class ThemesTest : public testing::Test {
protected:
    ThemesTest() { Register(); }
    static void Register() {
        core::RegisterTypes();
        RegisterTypes();
    }
    engine::Path File() const {
        for (const auto& entry : std::filesystem::recursive_directory_iterator(_app.Data())) {
            if (entry.path().filename() == "themes" && entry.is_regular_file()) return entry.path();
        }
        return {};
    }

    engine::TestApp _app;
};

std::string Hex(const engine::ColorKey& key) {
    const auto color = Themes().GetColor(key);
    return color ? color->ToHex() : "none";
}

TEST_F(ThemesTest, ColorsFollowTheTheme) {
    EXPECT_EQ(Hex("popup_title"_color), "#051242");
    EXPECT_EQ(Hex("MainColor"_color), "#1A63C4");
    EXPECT_EQ(Hex("card-lip"_color), "#CFDAF0") << "a color's own name is a key, too";
    EXPECT_EQ(Hex("no_such_key"_color), "none");
    EXPECT_TRUE(Themes().ShowTheme("evening"));
    EXPECT_EQ(Hex("popup_title"_color), "#F1F4FC");
    EXPECT_FALSE(Themes().ShowTheme("noon"));
    EXPECT_EQ(Themes().ThemeName(), "evening");
}

TEST_F(ThemesTest, TheChoiceIsWrittenBeforeAnybodyHearsOfIt) {
    EXPECT_TRUE(File().empty()) << "nothing is written before the first change";
    EXPECT_FALSE(Themes().IsSaveFileExist());
    int told = 0;
    Themes().OnThemeChanged.Add(engine::Scenes().Top(), [&] {
        ++told;
        EXPECT_EQ(*engine::Files().Read(File()), std::string("\1\0\0\0", 4));
    });
    Themes().SetTheme(1);
    Themes().SetTheme(1);
    EXPECT_EQ(told, 1);
    EXPECT_TRUE(Themes().IsSaveFileExist());
}

TEST(ThemesRestart, TheChoiceSurvivesIt) {
    const TempFolder own;
    const std::string& data = own.Path();
    for (const char* expected : {"day", "evening", "evening"}) {
        const engine::TestApp app({.Data = data});
        core::RegisterTypes();
        RegisterTypes();
        EXPECT_EQ(Themes().ThemeName(), expected);
        Themes().SetTheme(1);
        Themes().ShowTheme("day");  // a developer's look, for this run alone
    }
}

TEST(ThemesRestart, AStoredChoiceIsReadOrReported) {
    const struct {
        const char* Name;
        std::string Bytes;
        int Theme;
        std::string Reported;
    } cases[] = {
        {"a choice", {"\1\0\0\0", 4}, 1, ""},
        {"further bytes don't matter", {"\1\0\0\0\7\7", 6}, 1, ""},
        {"a theme that is gone", {"\7\0\0\0", 4}, 0, ""},
        {"cut short", {"\1\0\0", 3}, 0, "Load: parse from bytes error:bytes array is too small. len: 3"},
        {"below zero", "\xFF\xFF\xFF\xFF", 0, "Load: parse from bytes error:from bytes have wrong value: -1"},
    };
    for (const auto& [name, bytes, theme, reported] : cases) {
        SCOPED_TRACE(name);
        engine::TestApp app;
        core::RegisterTypes();
        RegisterTypes();
        std::string message;
        core::TheOutside().SendEvent = [&](const std::string&, const core::EventTexts& texts) {
            message = texts.back().second;
        };
        const auto file = core::ApplicationUtils::OpsSaveDirectory() / "com.quellmoor.themes" / "themes";
        ASSERT_TRUE(engine::Files().Write(file, bytes));
        EXPECT_EQ(Themes().Theme(), theme);
        app.Step();
        EXPECT_EQ(message, reported);
    }
}

// Older games kept it as a record among the settings. Other builds of the game take it over.
TEST(ThemesRestart, TheChoiceOfAnOlderGameIsTakenOverOnce) {
    const struct {
        const char* Name;
        const char* Record;
        int Theme;
        std::string Reported;
    } cases[] = {
        {"a choice", R"({"ThemeName":"Dark","CurrentTheme":1,"IsLocked":false})", 1, ""},
        {"half a record", R"({"ThemeName":"Dark","Curr)", 0, "Migrate:"},
        {"another thing", "[1]", 0, "Migrate:no theme in [1]"},
        {"no whole number", R"({"CurrentTheme":-1})", 0, R"(Migrate:no theme in {"CurrentTheme":-1})"},
    };
    for (const auto& [name, record, theme, reported] : cases) {
        SCOPED_TRACE(name);
        engine::TestApp app;
        std::string message;
        core::TheOutside().SendEvent = [&](const std::string&, const core::EventTexts& texts) {
            message = texts.back().second;
        };
        engine::Settings().Set("ThemeManager.Data", record);
        const core::StoredPrefsDataProvider older;
        ThemesDataController data, later;
        data.Load();
        EXPECT_EQ(data.CurrentTheme(), 0) << "this game starts anew";
        data.Load(&older);
        EXPECT_EQ(data.CurrentTheme(), theme);
        app.Step();
        EXPECT_EQ(message.substr(0, reported.size()), reported);
        EXPECT_EQ(message.empty(), reported.empty());
        data.SetCurrentTheme(0);
        data.Save();
        later.Load(&older);
        EXPECT_EQ(later.CurrentTheme(), 0) << "what was chosen since counts";
    }
}

TEST_F(ThemesTest, WhatAThemeLacksComesFromTheDefaultOne) {
    auto day = std::make_shared<ThemeSettings>(), night = std::make_shared<ThemeSettings>();
    day->Colors = {{"ink", {0, 0, 0, 1}}, {"paper", {1, 1, 1, 1}}};
    night->Colors = {{"paper", {0.5f, 0.5f, 0.5f, 1}}};
    auto first = std::make_shared<ThemeKeys>(), second = std::make_shared<ThemeKeys>();
    first->Colors = {{"title", "ink"}, {"event_title", "title"}, {"round", "about"}, {"about", "round"}};
    second->Colors = {{"title", "paper"}, {"face", "paper"}};
    ThemesCatalog catalog;
    catalog.Themes = {day, night, nullptr};
    catalog.Settings = {first, second};
    EXPECT_EQ(catalog.GetColor(1, "title"), day->Colors["ink"]) << "the first table counts";
    EXPECT_EQ(catalog.GetColor(1, "face"), night->Colors["paper"]);
    EXPECT_EQ(catalog.GetColor(1, "event_title"), day->Colors["ink"]) << "a key may lead to another";
    EXPECT_EQ(catalog.GetColor(1, "round"), std::nullopt);
    EXPECT_EQ(catalog.GetColor(2, "face"), day->Colors["paper"]) << "a theme that was removed";
    EXPECT_EQ(catalog.GetColor(3, "face"), std::nullopt) << "no such theme";
}

TEST_F(ThemesTest, AGraphicFollowsWhileItIsOn) {
    engine::Node& node = engine::Scenes().Top().Add("card");
    node.SetActive(false);
    auto& image = node.Add<engine::Image>();
    node.Add<ThemedColor>().SetColorKey("card"_color);
    node.SetActive(true);
    EXPECT_EQ(image.Color.ToHex(), "#FFFFFF");
    image.Color = {1, 0, 0, 1};
    node.SetActive(false);
    node.SetActive(true);
    EXPECT_EQ(image.Color.ToHex(), "#FF0000") << "the theme is the same, so what code painted stays";
    node.SetActive(false);
    Themes().ShowTheme("evening");
    node.SetActive(true);
    EXPECT_EQ(image.Color.ToHex(), "#1D2A5E") << "changed while it was off";
}

/// A module with a picture and a switch of its own.
class OwnTheme final : public IThemeProvider {
public:
    std::optional<engine::Color> GetColor(std::string_view key) const override {
        return key == "card" || key == "lantern" ? std::optional(engine::Color{1, 0, 0, 1}) : std::nullopt;
    }
    std::optional<ThemeDataSprite> GetSprite(std::string_view key) const override {
        if (key != "lantern") return std::nullopt;
        return ThemeDataSprite{engine::Assets().Get<engine::Sprite>("shapes/round.svg"), 2};
    }
    std::optional<bool> GetState(std::string_view key) const override {
        return key == "lantern" ? std::optional(Theme != "evening") : std::nullopt;
    }
    void ThemeChanged(const std::string& themeName) override { Theme = themeName; }

    std::string Theme;
};

TEST_F(ThemesTest, AModulesOwnThemeAddsToTheGames) {
    OwnTheme own;
    Themes().RegisterThemeProvider(own);
    EXPECT_EQ(Hex("lantern"_color), "#FF0000");
    EXPECT_EQ(Hex("card"_color), "#FFFFFF") << "the game's comes first";
    const auto original =
        engine::ReadTemplate("<Node name='lamp'><Image/><ThemedSprite spriteKey='lantern' usePPU='true'/>"
                             "<ThemedState stateKey='lantern' object='glow'/><Node name='glow'/></Node>",
            "lamp");
    ASSERT_TRUE(original) << original.Fault();
    const engine::Node& lamp = engine::Instantiate(**original);
    EXPECT_NE(lamp.Get<engine::Image>()->Sprite, nullptr);
    EXPECT_FLOAT_EQ(lamp.Get<engine::Image>()->Multiplier, 2);
    EXPECT_TRUE(lamp.Find("glow")->Active());
    Themes().SetTheme(1);
    EXPECT_FALSE(lamp.Find("glow")->Active());
    EXPECT_TRUE(Themes().UnregisterThemeProvider(own));
    EXPECT_EQ(Hex("lantern"_color), "none");
}

TEST_F(ThemesTest, AColorThatAPackageLacksIsNamedOnce) {
    std::vector<std::string> warnings;
    engine::Log().Message.Add(engine::App::Current(),
        [&](engine::LogKind, const std::string& text, const auto&) { warnings.push_back(text); });
    engine::Log().Silent = true;
    engine::Node& event = engine::Scenes().Top().Add("event");
    auto content = std::make_shared<core::FeatureContent>();
    content->Colors["kite_tail"]["day"] = engine::Color::White();
    event.Add<core::FeatureScope>().Use(content);
    for (int i = 0; i < 2; ++i) {
        for (const char* key : {"kite_tail", "popup_title", "kite_string", ""}) {
            ThemeColor(engine::ColorKey(key), event);
        }
    }
    EXPECT_EQ(
        warnings, std::vector<std::string>{"neither the theme nor the package has the color 'kite_string'"});
}

TEST_F(ThemesTest, OneOwnerPaintsManyThingsThatCarryNoComponent) {
    engine::Node& top = engine::Scenes().Top();
    auto &card = top.Add("card").Add<engine::Image>(), &gone = top.Add("gone").Add<engine::Image>(),
         &lamp = top.Add("lamp").Add<engine::Image>(), &left = top.Add("left").Add<engine::Image>();
    card.Color.A = 0.5f;
    ThemedVirtualComponent themed;
    themed.AddGraphic(gone, "card"_color);
    themed.AddGraphic(card, "card"_color, false);
    themed.AddGraphic(left, "text"_color);
    themed.AddGraphic(lamp, "lantern"_color);
    themed.AddImage(lamp, "lantern", true);
    EXPECT_EQ(left.Color.ToHex(), "#051242");
    EXPECT_EQ(lamp.Color.ToHex(), "#FFFFFF") << "no such color yet";

    engine::Destroy(gone.GetNode());
    themed.Remove(left);
    Themes().SetTheme(1);
    EXPECT_EQ(card.Color.ToHex(), "#1D2A5E80");
    EXPECT_EQ(left.Color.ToHex(), "#051242");
    OwnTheme own;
    Themes().RegisterThemeProvider(own);
    EXPECT_EQ(lamp.Color.ToHex(), "#FF0000");
    EXPECT_FLOAT_EQ(lamp.Multiplier, 2);
    Themes().UnregisterThemeProvider(own);
}

TEST_F(ThemesTest, AThemeReachesAnyColorAndSwitchOfAComponent) {
    const auto original = engine::ReadTemplate(R"(<Node name="lamp"><Image/><UIGradientImageEffect/>
        <ThemedColorPropertyList target="UIGradientImageEffect"><properties>
          <item name="imageColor2" colorKey="card"/><item name="imageColor3" colorKey="no_such_key"/>
        </properties></ThemedColorPropertyList>
        <ThemedState stateKey="lantern" object="." component="Image"/></Node>)",
        "lamp");
    ASSERT_TRUE(original) << original.Fault();
    const engine::Node& lamp = engine::Instantiate(**original);
    const auto& corners = *lamp.Get<UIGradientImageEffect>();
    EXPECT_EQ(corners.ImageColor(2).ToHex(), "#FFFFFF");
    EXPECT_EQ(corners.ImageColor(3).ToHex(), "#0000FF") << "as it was";
    OwnTheme own;
    Themes().RegisterThemeProvider(own);
    EXPECT_TRUE(lamp.Get<engine::Image>()->Enabled());
    Themes().SetTheme(1);
    EXPECT_EQ(corners.ImageColor(2).ToHex(), "#1D2A5E");
    EXPECT_FALSE(lamp.Get<engine::Image>()->Enabled());
    EXPECT_TRUE(lamp.Active());
    Themes().UnregisterThemeProvider(own);
}

// A package may come while its banner is on the screen.
TEST_F(ThemesTest, ColorsThatComeLateAreShownAtOnce) {
    const auto original =
        engine::ReadTemplate("<Node name='lamp'><Image/><ThemedColor colorKey='lantern'/></Node>", "lamp");
    const auto* image = engine::Instantiate(**original).Get<engine::Image>();
    EXPECT_EQ(image->Color.ToHex(), "#FFFFFF");
    OwnTheme own;
    Themes().RegisterThemeProvider(own);
    EXPECT_EQ(image->Color.ToHex(), "#FF0000");
    Themes().UnregisterThemeProvider(own);
}

}  // namespace
}  // namespace ui
