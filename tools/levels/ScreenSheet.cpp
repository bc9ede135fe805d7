#include "tools/levels/ScreenSheet.h"

#include "core/container/ProjectContext.h"
#include "engine/debug/Screenshot.h"
#include "engine/debug/TestApp.h"
#include "engine/device/Profiles.h"
#include "gameplay/records/GameProfileManager.h"
#include "services/modes/IGameModeController.h"
#include "shell/startup/Start.h"

#include <algorithm>
#include <memory>
#include <stdexcept>

namespace tools {

namespace {

constexpr int Height = 460, Gap = 8, LevelsInARow = 4;
constexpr double UntilItRests = 3;  // seconds from the start of a level
constexpr std::uint32_t Grey = 0xFF808080;

/// Each pixel is the mean of those that it stands for.
engine::Pixels Shrunk(const engine::Pixels& large, int height) {
    const int width = large.Width * height / large.Height;
    engine::Pixels small{width, height, {}};
    for (int y = 0; y < height; ++y) {
        const int bottom = y * large.Height / height, top = (y + 1) * large.Height / height;
        for (int x = 0; x < width; ++x) {
            const int left = x * large.Width / width, right = (x + 1) * large.Width / width;
            std::uint32_t sums[4] = {}, count = 0;
            for (int v = bottom; v < top; ++v) {
                for (int u = left; u < right; ++u, ++count) {
                    for (int part = 0; part < 4; ++part) sums[part] += large.At(u, v) >> (8 * part) & 0xFF;
                }
            }
            std::uint32_t color = 0;
            for (int part = 0; part < 4; ++part) color |= sums[part] / count << (8 * part);
            small.Colors.push_back(color);
        }
    }
    return small;
}

void Put(engine::Pixels& sheet, const engine::Pixels& picture, int left, int top) {
    for (int y = 0; y < picture.Height; ++y) {
        const int row = sheet.Height - top - picture.Height + y;
        std::copy_n(picture.Colors.begin() + static_cast<std::ptrdiff_t>(y) * picture.Width,
            picture.Width,
            sheet.Colors.begin() + static_cast<std::ptrdiff_t>(row) * sheet.Width + left);
    }
}

std::vector<engine::Pixels> PicturesOn(
    const engine::DeviceProfile& device, std::span<const gameplay::LevelData> levels) {
    engine::TestApp app({.Device = std::string(device.Name)});
    shell::StartGame({.Open = "game_screen"});
    app.Run(8);
    // Somebody who needs no lessons.
    core::ProjectContext::GetInstance<gameplay::GameProfileManager>()->SetLevelsCompleted(
        gameplay::GameMode::Default, 12);
    std::vector<engine::Pixels> pictures;
    for (gameplay::LevelData level : levels) {
        level.Name = std::to_string(level.Id);
        const auto started = services::Modes().RequestGameStart(
            std::make_shared<gameplay::CoreGameData>(std::make_shared<gameplay::LevelData>(std::move(level))),
            true,
            "");
        if (!started) throw std::runtime_error(started.Fault());
        app.Run(UntilItRests);
        pictures.push_back(Shrunk(engine::TakeScreenshot(), Height));
    }
    return pictures;
}

}  // namespace

std::string DrawScreenSheet(std::span<const gameplay::LevelData> levels) {
    std::vector<std::vector<engine::Pixels>> pictures;
    int width = Gap;  // of a level on all devices
    for (const engine::DeviceProfile& device : engine::DeviceProfiles()) {
        pictures.push_back(PicturesOn(device, levels));
        width += pictures.back().at(0).Width + Gap;
    }
    const int count = static_cast<int>(levels.size());
    engine::Pixels sheet{std::min(count, LevelsInARow) * width,
        (count + LevelsInARow - 1) / LevelsInARow * (Height + 2 * Gap),
        {}};
    sheet.Colors.assign(static_cast<std::size_t>(sheet.Width) * static_cast<std::size_t>(sheet.Height), Grey);
    for (int i = 0; i < count; ++i) {
        int left = i % LevelsInARow * width + Gap;
        for (const auto& device : pictures) {
            const engine::Pixels& picture = device[static_cast<std::size_t>(i)];
            Put(sheet, picture, left, i / LevelsInARow * (Height + 2 * Gap) + Gap);
            left += picture.Width + Gap;
        }
    }
    return engine::ToPng(sheet);
}

}  // namespace tools
