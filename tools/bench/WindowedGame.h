#pragma once

#include "engine/device/Desktop.h"
#include "engine/run/App.h"
#include "gameplay/records/LevelData.h"

#include <string>

namespace tools {

/// The game in a window of its own, as a player has it. Without a display it draws into the void, by
/// software. Its process ends without ending it.
class WindowedGame {
public:
    WindowedGame();
    ~WindowedGame();

    /// As a new player finds it, or at a window that `--open` knows.
    void Start(const std::string& open = {});
    /// The level with the most arrows, until all of it stands.
    void PlayLargestLevel();
    void DrawFrame(double seconds);  // and waits until the card is done
    /// Goes on in real time, as asleep as it can be, and returns the milliseconds of processor time that it
    /// took for each second.
    double Rest(double untilQuiet, double seconds);

    static const gameplay::LevelData& LargestLevel();

private:
    const std::string _data;
    engine::App& _app;
    engine::DesktopDevice* _device = nullptr;
};

}  // namespace tools
