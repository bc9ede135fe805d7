#pragma once

#include "engine/scene/Node.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace services {

/// Keeps all touches away while somebody holds a lock: between a button and what it opens, or while a level
/// starts.
///   auto lock = InputLocker::Lock(Constants::ScreenId::WinScreen);
///   sounds->PlayButtonClick([this, lock]() mutable { lock.Unlock(); Next(); });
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
    struct Entry {
        std::uint64_t Id;  // counts up, never used again
        std::string Placement;
    };

    static InputLocker* Instance();
    void Remove(std::uint64_t id);
    bool Has(std::uint64_t id) const;
    void ShowView();

    engine::Ref<engine::Node> _lockView;  // catches every touch; active while there is a lock
    std::vector<Entry> _inputLocks;
    std::uint64_t _lockId = 0;
};

}  // namespace services
