#pragma once

#include "engine/layout/Rect.h"
#include "gameplay/modes/GameData.h"

#include <functional>
#include <memory>

namespace engine {
class Texture;
}

namespace gameplay {

/// The window in which a level is played, with only those functions that the rules of a level need.
class ILevelWindow {
public:
    virtual ~ILevelWindow() = default;
    /// Makes the window of a won level play the winning animation when it closes.
    virtual void PrepareWinAnimation() = 0;
    /// Closes the level's window without opening the window below it.
    virtual void CloseLevel() = 0;
    /// Whether the level's window can still be seen, also while it closes.
    virtual bool IsOnScreen() const = 0;
    /// The sheet of the won level, which stays on the screen a moment longer than the level's window. Null at
    /// other times.
    virtual engine::Ref<engine::Rect> WonSheet() const = 0;
    /// Continues the level after a second chance.
    virtual void ContinueGame() = 0;
};

/// The solved board for the win screen.
struct WinPicture {
    std::shared_ptr<const engine::Texture> Board;  // the board as a texture, which shows its movements
    std::function<void()> PlayArrowsAppear;        // lets the arrows grow again
    float Width = 1;                               // the share of the picture's width that the arrows take
    // The sheet on which the player saw the board last. From its place the board shrinks to the win screen's
    // picture.
    engine::Ref<engine::Rect> Sheet = {};
};

/// Receives the outcome of a level. The game mode decides what follows.
class ILevelOutcome {
public:
    virtual ~ILevelOutcome() = default;
    /// The level that was started last; null before the first one.
    virtual std::shared_ptr<IGameData> CurrentGame() const = 0;
    virtual void OnProgressChanged(IGameData& game, float progress) = 0;
    virtual void OnLevelCompleted(IGameData& game, ILevelWindow& window) = 0;
    virtual void OnLevelFailed(IGameData& game, ILevelWindow& window) = 0;
    virtual void OpenWinScreen(std::shared_ptr<IGameData> game, WinPicture picture) = 0;
};

}  // namespace gameplay
