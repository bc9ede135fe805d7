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
    /// Its closing will play the board's finish.
    virtual void PrepareWinAnimation() = 0;
    /// Closes it without opening what lies below.
    virtual void CloseLevel() = 0;
    /// Until its closing animation is over.
    virtual bool IsOnScreen() const = 0;
    /// The paper the level was won on. It outlives the window for a moment; none when the player was in a
    /// hurry.
    virtual engine::Ref<engine::Rect> WonSheet() const = 0;
    /// Play goes on after a second chance.
    virtual void ContinueGame() = 0;
};

/// The solved board for the win screen.
struct WinPicture {
    std::shared_ptr<const engine::Texture> Board;  // live
    std::function<void()> PlayArrowsAppear;        // once more
    float Width = 1;                       // what the arrows take of the picture's; upright boards less
    engine::Ref<engine::Rect> Sheet = {};  // where the player saw it last: it shrinks to the picture
    bool IsFlawless = false;               // won without a mistake
};

/// What the outcome of a level means is decided elsewhere, by the mode that is being played.
class ILevelOutcome {
public:
    virtual ~ILevelOutcome() = default;
    /// The level that was started last. None before the first one.
    virtual std::shared_ptr<IGameData> CurrentGame() const = 0;
    virtual void OnProgressChanged(IGameData& game, float progress) = 0;
    virtual void OnLevelCompleted(IGameData& game, ILevelWindow& window) = 0;
    virtual void OnLevelFailed(IGameData& game, ILevelWindow& window) = 0;
    virtual void OpenWinScreen(std::shared_ptr<IGameData> game, WinPicture picture) = 0;
};

}  // namespace gameplay
