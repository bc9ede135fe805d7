#pragma once

#include "engine/layout/Rect.h"
#include "gameplay/modes/GameData.h"

#include <functional>
#include <memory>

namespace engine {
class Texture;
}

namespace gameplay {

/// The window around a board, as far as the rules of a level need it.
class ILevelWindow {
public:
    virtual ~ILevelWindow() = default;
    /// Plays the board's finish when the window closes.
    virtual void PrepareWinAnimation() = 0;
    /// Closes the window without opening the one below.
    virtual void CloseLevel() = 0;
    /// True until the closing animation is over.
    virtual bool IsOnScreen() const = 0;
    /// The paper on which the level was won. It outlives the window for a moment. Null if the player was in a
    /// hurry.
    virtual engine::Ref<engine::Rect> WonSheet() const = 0;
    /// Continues the level after a second chance.
    virtual void ContinueGame() = 0;
};

/// The solved board for the win screen.
struct WinPicture {
    std::shared_ptr<const engine::Texture> Board;  // the board as a texture, which shows its movements
    std::function<void()> PlayArrowsAppear;        // lets the arrows grow again
    float Width = 1;  // the part of the picture that the arrows take; for upright boards the width is less
    // The place where the player saw the board last; from there it shrinks to the picture.
    engine::Ref<engine::Rect> Sheet = {};
    bool IsFlawless = false;  // won without a mistake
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
