#pragma once

#include "engine/scene/Node.h"

#include <functional>
#include <memory>
#include <string_view>
#include <vector>

namespace ui {

/// What becomes of a press.
enum class Presses {
    Count,
    Wait,     // the window on top is on its way, or shows something first
    AreLost,  // the player has chosen already what comes next
};

/// Keeps the player's presses away while somebody holds a lock.
///   auto lock = InputLocker::Lock("win_screen");
///   engine::After(*this, 1, [this, lock]() mutable { lock.Unlock(); Next(); });
///
/// The project context has one, above all windows. Before it is there, locks are empty and hold nothing.
class InputLocker final : public engine::Component {
public:
    /// Ends with `Unlock`, with its last copy, or when its time is over, whichever is first: what never comes
    /// can't block the game.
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

    /// The player has chosen what comes next: whatever else they press is lost. The placement tells logs who
    /// blocks the game.
    [[nodiscard]] static InputLock Lock(std::string_view placement) {
        return Take(placement, Presses::AreLost, 5);
    }
    /// Something is shown that no press may cut short: those that come meanwhile are done afterwards. It
    /// takes so many seconds at most.
    [[nodiscard]] static InputLock Hold(std::string_view placement, float atMost) {
        return Take(placement, Presses::Wait, atMost);
    }
    static bool IsLocked() { return PressesNow() != Presses::Count; }
    /// As far as locks are concerned; IWindowsManager knows all.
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

/// For presses that lead out of their screen: input is locked, the click is heard to its end, then the action
/// runs, unless the owner is gone. Other presses just play the click.
///   LockedClick(*this, Constants::ScreenId::GameScreen, [this] { LeaveLevel(); });
void LockedClick(const engine::Tracked& owner, std::string_view placement, std::function<void()> action);

}  // namespace ui
