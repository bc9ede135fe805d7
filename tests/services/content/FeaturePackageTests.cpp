#include "services/content/FeaturePackage.h"

#include "core/RegisterTypes.h"
#include "core/localization/TextTable.h"
#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Paths.h"
#include "engine/data/Zip.h"
#include "engine/debug/TestApp.h"
#include "engine/draw/Pixels.h"
#include "engine/scene/Scenes.h"
#include "ui/RegisterTypes.h"
#include "ui/sound/PlaybackController.h"
#include "ui/themes/ThemesCatalog.h"

#include <gtest/gtest.h>

namespace services {
namespace {

using Files = std::map<std::string, std::string>;

struct PackageTest : testing::Test {
    PackageTest() {
        core::RegisterTypes();
        ui::RegisterTypes();
    }
    static FeaturePackage::Result Open(const Files& files) {
        engine::ZipWriter zip;
        for (const auto& [name, content] : files) zip.Add(name, content);
        const PackageEntry entries[] = {
            PackageEntry::Needed<engine::Template>("banner", "no_banner"),
            PackageEntry::Optional<core::TextTable>("texts"),
            PackageEntry::Optional<ui::SoundEngineSettingsScriptable>("sounds"),
            PackageEntry::Optional<ui::ThemeSettings>("day"),
            PackageEntry::Optional<ui::ThemeSettings>("evening"),
        };
        return FeaturePackage::Open("lantern_road", *engine::Pack::Open(zip.Finish()), entries);
    }
    const Files Good{{"banner.xml", "<Node name='banner'/>"},
        {"texts.xml", "<Texts><text key='road'><en>Road</en></text></Texts>"},
        {"sounds.xml",
            "<SoundEngineSettingsScriptable><soundsModels><item id='click'/></soundsModels>"
            "</SoundEngineSettingsScriptable>"}};
    engine::TestApp App;
};

TEST_F(PackageTest, GivesWhatItsTableNamesAndKeepsItsSoundsApart) {
    auto package = Open(Good);
    ASSERT_TRUE(package) << package.Fault().Why;
    EXPECT_NE((*package)->Get<engine::Template>("banner"), nullptr);
    EXPECT_EQ(*(*package)->Get<core::TextTable>("texts")->Find("road", "en"), "Road");
    EXPECT_EQ((*package)->Get<engine::Template>("texts"), nullptr) << "that is of another type";
    const auto content = (*package)->Content();
    package->reset();
    EXPECT_EQ(*content->Texts->Find("road", "en"), "Road") << "what is still shown keeps its words";
    EXPECT_EQ(content->Sounds.at("click"), "lantern_road/click");
}

TEST_F(PackageTest, ItsPicturesAreReadBeforeTheyAreShown) {
    Files files = Good;
    files["lamp.png"] = engine::ToPng({60, 60, std::vector(60 * 60, 0xFF3080F0)});
    const auto package = Open(files);
    ASSERT_TRUE(package) << package.Fault().Why;
    App.Run(0.1);
    EXPECT_TRUE(engine::Files().Exists(engine::Paths().Cache / "derived"))
        << "the engine keeps what it reads";
}

TEST_F(PackageTest, AFaultBearsTheNameThatReportsKnow) {
    const struct {
        const char* Name;
        const char* File;
        const char* Content;  // none: it is missing
        const char* Absence;  // none: the package serves without it
    } cases[] = {
        {"a needed file is missing", "banner.xml", nullptr, "no_banner"},
        {"a needed file is broken", "banner.xml", "<Node", "no_banner"},
        {"the texts are missing", "texts.xml", nullptr, ""},
        {"the texts are broken", "texts.xml", "<Texts><text", ""},
    };
    engine::Log().Silent = true;
    for (const auto& [name, file, content, absence] : cases) {
        SCOPED_TRACE(name);
        Files files = Good;
        files.erase(file);
        if (content) files[file] = content;
        const auto package = Open(files);
        EXPECT_EQ(package ? "" : package.Fault().Absence, absence);
    }
}

TEST_F(PackageTest, OneOfItsThemesMayServeInThoseThatItDoesntKnow) {
    Files files = Good;
    files["day.xml"] = "<ThemeSettings themeName='day'><colors><item key='sky'>#0000FF</item></colors>"
                       "</ThemeSettings>";
    files["evening.xml"] =
        "<ThemeSettings themeName='evening' isDefault='true'><colors>"
        "<item key='sky'>#000000</item><item key='moon'>#FFFFFF</item></colors></ThemeSettings>";
    const auto package = Open(files);
    ASSERT_TRUE(package) << package.Fault().Why;
    core::FeatureScope& scope = engine::Scenes().Top().Add("screen").Add<core::FeatureScope>();
    scope.Use((*package)->Content());
    EXPECT_EQ(scope.FindColor("sky", "midnight"), (engine::Color{0, 0, 0, 1}));
    EXPECT_EQ(scope.FindColor("moon", "day"), std::nullopt) << "it knows the day, which has no moon";
}

}  // namespace
}  // namespace services
