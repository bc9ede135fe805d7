#pragma once

#include "engine/scene/Node.h"

#include <functional>
#include <memory>
#include <string_view>
#include <vector>

namespace ui {

/// Ignores the player's presses while any lock exists.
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

    /// A lock for the time after the player has chosen the next screen. `placement` is the lock's name in the
    /// log.
    [[nodiscard]] static InputLock Lock(std::string_view placement) { return Hold(placement, 5); }
    /// A lock for the time in which something is shown that a press must not interrupt. The lock ends after
    /// `atMost` seconds.
    [[nodiscard]] static InputLock Hold(std::string_view placement, float atMost);
    static bool IsLocked();
    static void UnlockAll();

    void OnCreate() override;

private:
    static InputLocker* Instance();
    void ShowView();

    engine::Ref<engine::Node> _lockView;  // catches every touch; active while there is a lock
    std::vector<const InputLock::Held*> _inputLocks;
};

/// For presses that leave the screen. Input is locked, the sound of the click plays to its end, and then the
/// action runs, unless the owner is destroyed. Other presses only play the click.
///   LockedClick(*this, Constants::ScreenId::GameScreen, [this] { LeaveLevel(); });
void LockedClick(const engine::Tracked& owner,
    std::string_view placement,
    std::function<void()> action,
    std::string_view soundId = "button_click");

}  // namespace ui
