#pragma once

#include "engine/run/App.h"

#include <string>

namespace tools {

constexpr double FrameSeconds = 1.0 / 60;

/// The game in a window, as a player has it. Without a display it is drawn by software. The game isn't ended
/// properly: its process just ends.
class WindowedGame {
public:
    /// Files in the folder `assets` replace the game's own. The game has a new player, unless the folder
    /// `data` has saved data.
    explicit WindowedGame(const std::string& assets = {}, const std::string& data = {});
    ~WindowedGame();

    /// Opens the game as a new player sees it, or a window that `--open` knows.
    void Start(const std::string& open = {});
    /// Opens the largest level, and waits until all of it has appeared.
    void PlayLargestLevel();
    void DrawFrame(double seconds);  // also waits until the graphics card has drawn it
    /// Lets the game run in real time with as few frames as possible. Returns the milliseconds of processor
    /// time that it takes in each second. Waiting between frames doesn't count, because SDL can't sleep
    /// without a display.
    double Rest(double untilQuiet, double seconds);

    /// The folder of assets that gives the game seven banners in the menu and five cards after a level.
    static constexpr const char* Showcase = "assets/gallery/showcase";

private:
    const std::string _ownData;
    engine::App& _app;
    double _betweenFrames = 0, _frameEnded = 0;  // processor time of the main thread, in seconds
};

}  // namespace tools
