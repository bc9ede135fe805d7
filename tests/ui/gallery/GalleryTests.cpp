#include "core/RegisterTypes.h"
#include "engine/data/Files.h"
#include "engine/debug/TestApp.h"
#include "engine/scene/Scenes.h"
#include "ui/RegisterTypes.h"
#include "ui/themes/ThemeManager.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

namespace ui {
namespace {

/// Pictures of all pages of the gallery, the theme chosen before its start or by its own button.
std::vector<std::string> EveningPictures(bool changesWhileOpen) {
    engine::TestApp app({.Device = "narrow"});
    core::RegisterTypes();
    RegisterTypes();
    if (!changesWhileOpen) Themes().SetTheme(1);
    engine::Scenes().Load("gallery/ui_gallery");
    app.Run(0.1);
    if (changesWhileOpen) app.Tap("buttons/list/theme");
    std::vector<std::string> pictures;
    for (const char* tab : {"me", "dailyChallenge", "main"}) {
        app.Tap("tab_bar/buttons/" + std::string(tab));
        app.Run(0.5);
        app.Shot(app.Data() + "/page.png");
        pictures.push_back(*engine::Files().Read(app.Data() + "/page.png"));
    }
    return pictures;
}

// Whatever paints itself from the theme and doesn't follow it shows up here.
TEST(Gallery, AThemeChangedWhileItIsOpenLooksLikeOneFromTheStart) {
    const auto before = EveningPictures(false), during = EveningPictures(true);
    for (std::size_t i = 0; i < before.size(); ++i) EXPECT_TRUE(before[i] == during[i]) << "page " << i;
}

}  // namespace
}  // namespace ui
