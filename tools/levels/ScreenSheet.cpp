#include "tools/levels/ScreenSheet.h"

#include "core/container/ProjectContext.h"
#include "engine/debug/Screenshot.h"
#include "engine/debug/TestApp.h"
#include "engine/device/Profiles.h"
#include "gameplay/records/GameProfileManager.h"
#include "shell/startup/Start.h"
#include "tools/levels/LevelFolder.h"
#include "tools/pictures/Grid.h"

#include <utility>

namespace tools {

namespace {

constexpr int ScreenHeight = 460, ScreensInARow = 4;
constexpr double UntilItRests = 3;  // seconds from the start of a level until nothing moves any more

std::vector<engine::Pixels> PicturesOn(
    const engine::DeviceProfile& device, std::span<const gameplay::LevelData> levels) {
    engine::TestApp app({.Device = std::string(device.Name)});
    shell::StartGame({.Open = "game_screen"});
    app.Run(8);
    // After 12 levels a player needs no more lessons, so none covers the board.
    core::ProjectContext::GetInstance<gameplay::GameProfileManager>()->SetLevelsCompleted(
        gameplay::GameMode::Default, 12);
    std::vector<engine::Pixels> pictures;
    for (gameplay::LevelData level : levels) {
        level.Name = std::to_string(level.Id);
        StartLevel(std::move(level));
        app.Run(UntilItRests);
        pictures.push_back(engine::TakeScreenshot().Shrunk(ScreenHeight));
    }
    return pictures;
}

}  // namespace

std::string DrawScreenSheet(std::span<const gameplay::LevelData> levels) {
    std::vector<std::vector<engine::Pixels>> devices;
    for (const auto& device : engine::DeviceProfiles()) devices.push_back(PicturesOn(device, levels));
    std::vector<engine::Pixels> pictures;
    for (std::size_t level = 0; level < levels.size(); ++level) {
        for (auto& device : devices) pictures.push_back(std::move(device[level]));
    }
    return engine::ToPng(Grid(pictures, ScreensInARow * devices.size()));
}

}  // namespace tools
