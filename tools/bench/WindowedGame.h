#pragma once

#include "engine/run/App.h"

#include <string>

namespace tools {

/// The game in a window of its own, as a player has it. Without a display it draws into the void, by
/// software. Its process ends without ending it.
class WindowedGame {
public:
    /// `assets` stand before the game's own. A new player's, unless somebody has played in the folder `data`.
    explicit WindowedGame(const std::string& assets = {}, const std::string& data = {});
    ~WindowedGame();

    /// As a new player finds it, or at a window that `--open` knows.
    void Start(const std::string& open = {});
    /// Until all of it stands.
    void PlayLargestLevel();
    void DrawFrame(double seconds);  // and waits until the card is done
    /// Goes on in real time, as asleep as it can be, and returns the milliseconds of processor time that it
    /// took for each second. The waits between its frames don't count: without a display SDL can't sleep.
    double Rest(double untilQuiet, double seconds);

    /// Seven banners in the menu, five cards after a level.
    static constexpr const char* Showcase = "assets/gallery/showcase";

private:
    const std::string _ownData;
    engine::App& _app;
    double _betweenFrames = 0, _frameEnded = 0;  // the main thread's seconds
};

}  // namespace tools
