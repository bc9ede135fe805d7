#include "screens/game/PlayedWindow.h"

#include <gtest/gtest.h>

namespace screens {
namespace {

void Shoot(const char* name, PlayedWindow::Options o) {
    PlayedWindow play(o);
    play.App().Shot(std::string("/tmp/g_") + name + ".png");
}
TEST(Pic, All) {
    Shoot("phone", {});
    Shoot("evening", {.Theme = "evening"});
    Shoot("narrow", {.App = {.Device = "narrow"}});
    Shoot("arabic", {.App = {.Language = "ar"}});
    Shoot("lesson", {.LevelsCompleted = 0, .Wait = 5.5});
    Shoot("zoom", {.LevelsCompleted = 5, .Wait = 5.5});
    Shoot("tablet", {.App = {.Device = "tablet"}});
    Shoot("tablet_wide", {.App = {.Device = "tablet", .IsLandscape = true}});
}

}  // namespace
}  // namespace screens
