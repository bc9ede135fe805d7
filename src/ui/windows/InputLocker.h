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
    Wait,     // repeated later: the window on top is still moving, or shows something first
    AreLost,  // dropped: the player has already chosen the next screen
};

/// Ignores or delays the player's presses while any lock exists.
///   auto lock = InputLocker::Lock("win_screen");
///   engine::After(*this, 1, [this, lock]() mutable { lock.Unlock(); Next(); });
///
/// The project context has one, above all windows. Locks that are made before it exists do nothing.
class InputLocker final : public engine::Component {
public:
    /// A lock ends by `Unlock`, with its last copy, or when its time is over, whichever is first. So a
    /// callback that never comes can't block the game.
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

    /// The player has chosen the next screen, so further presses are dropped. The placement is for logs that
    /// say what blocks the game.
    [[nodiscard]] static InputLock Lock(std::string_view placement) {
        return Take(placement, Presses::AreLost, 5);
    }
    /// Something is shown that a press must not interrupt. Presses are repeated afterwards. It takes at most
    /// this many seconds.
    [[nodiscard]] static InputLock Hold(std::string_view placement, float atMost) {
        return Take(placement, Presses::Wait, atMost);
    }
    static bool IsLocked() { return PressesNow() != Presses::Count; }
    /// Only considers locks. IWindowsManager considers everything.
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
