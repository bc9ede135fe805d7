#pragma once

#include "engine/scene/Node.h"

#include <functional>
#include <memory>
#include <string_view>
#include <vector>

namespace services {

/// Keeps all touches away while somebody holds a lock: between a button and what it opens, or while a level
/// starts.
///   auto lock = InputLocker::Lock(Constants::ScreenId::WinScreen);
///   engine::After(*this, 1, [this, lock]() mutable { lock.Unlock(); Next(); });
///
/// The project context has one, above all windows. Before it is there, locks are empty and hold nothing.
class InputLocker final : public engine::Component {
public:
    /// Ends with `Unlock`, or with its last copy: a callback that never runs can't block the game.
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

    /// The placement tells logs who blocks the game.
    [[nodiscard]] static InputLock Lock(std::string_view placement);
    static bool IsLocked();
    static void UnlockAll();

    void OnCreate() override;

private:
    static InputLocker* Instance();
    void ShowView();

    engine::Ref<engine::Node> _lockView;  // catches every touch; active while there is a lock
    std::vector<const InputLock::Held*> _inputLocks;
};

/// For presses that lead out of their screen: touches are locked, the click is heard to its end, then the
/// action runs, unless the owner is gone. Of two such presses at once the first one counts. Other presses
/// just play the click.
///   LockedClick(*this, Constants::ScreenId::GameScreen, [this] { LeaveLevel(); });
void LockedClick(const engine::Tracked& owner, std::string_view placement, std::function<void()> action);

}  // namespace services
