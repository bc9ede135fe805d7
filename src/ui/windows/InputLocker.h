#pragma once

#include "engine/scene/Node.h"

#include <functional>
#include <memory>
#include <string_view>
#include <vector>

namespace ui {

/// What happens to a press.
enum class Presses {
    Count,
    Wait,     // the press is repeated later: the window on top is still moving, or shows something first
    AreLost,  // the press is dropped: the player has already chosen the next screen
};

/// Ignores or delays the player's presses while any lock exists.
///   auto lock = InputLocker::Lock("win_screen");
///   engine::After(*this, 1, [this, lock]() mutable { lock.Unlock(); Next(); });
///
/// There is one InputLocker, in the project context, above all windows. Locks that are made before it exists
/// do nothing.
class InputLocker final : public engine::Component {
public:
    /// A lock of the player's input. It ends by `Unlock`, with its last copy, or when its time is over,
    /// whichever is first. So a callback that never comes can't block the game.
    class InputLock {
    public:
        void Unlock();
        bool IsActiveLock() const;

    private:
        friend class InputLocker;
        struct Held;
        std::shared_ptr<Held> _held;
    };

    void Fields(engine::Visitor& visit);

    /// A lock for the time after the player has chosen the next screen: further presses are dropped.
    /// `placement` is the lock's name in the log.
    [[nodiscard]] static InputLock Lock(std::string_view placement) {
        return Take(placement, Presses::AreLost, 5);
    }
    /// A lock for the time in which something is shown that a press must not interrupt. Presses are repeated
    /// afterwards. The lock ends after `atMost` seconds.
    [[nodiscard]] static InputLock Hold(std::string_view placement, float atMost) {
        return Take(placement, Presses::Wait, atMost);
    }
    static bool IsLocked() { return PressesNow() != Presses::Count; }
    /// What happens to a press because of locks. IWindowsManager::PressesNow also considers moving windows.
    static Presses PressesNow();
    static void UnlockAll();

    void OnCreate() override;

private:
    static InputLocker* Instance();
    static InputLock Take(std::string_view placement, Presses presses, float atMost);
    void ShowView();

    engine::Ref<engine::Node> _lockView;  // catches every touch; active while there is a lock
    std::vector<const InputLock::Held*> _inputLocks;
};

/// For presses that leave the screen. Input is locked, the sound of the click plays to its end, and then the
/// action runs, unless the owner is destroyed. Other presses only play the click.
///   LockedClick(*this, Constants::ScreenId::GameScreen, [this] { LeaveLevel(); });
void LockedClick(const engine::Tracked& owner, std::string_view placement, std::function<void()> action);

}  // namespace ui
