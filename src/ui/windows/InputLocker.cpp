#include "ui/windows/InputLocker.h"

#include "core/container/ProjectContext.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/debug/Dump.h"
#include "engine/tween/Tween.h"
#include "ui/sound/PlaybackController.h"

#include <algorithm>
#include <string>
#include <utility>

namespace ui {

struct InputLocker::InputLock::Held {
    engine::Ref<InputLocker> Locker;
    std::string Placement;
    engine::Tween End;

    Held(InputLocker& locker, std::string_view placement, float atMost)
        : Locker(locker), Placement(placement) {
        locker._inputLocks.push_back(this);
        locker.ShowView();
        End = engine::After(locker, atMost, [this, atMost] {
            engine::Log().Error(engine::Format(
                "[input_lock] {0}: what it is for hasn't come in {1} seconds", Placement, atMost));
            Release();
        }).Unscaled();
    }
    ~Held() { Release(); }
    Held(const Held&) = delete;
    Held& operator=(const Held&) = delete;

    void Release() {
        engine::Kill(End);
        auto* locker = Locker.Get();
        if (locker && std::erase(locker->_inputLocks, this) > 0) locker->ShowView();
    }
};

void InputLocker::InputLock::Unlock() {
    if (_held) _held->Release();
}

bool InputLocker::InputLock::IsActiveLock() const {
    const auto* locker = _held ? _held->Locker.Get() : nullptr;
    return locker && std::ranges::count(locker->_inputLocks, _held.get()) > 0;
}

void InputLocker::Fields(engine::Visitor& visit) {
    VISIT(_lockView);
}

void InputLocker::OnCreate() {
    engine::Reports().Add("input locks", [self = engine::Ref<InputLocker>(*this)] {
        std::string holders;
        if (const auto* locker = self.Get()) {
            for (const auto* held : locker->_inputLocks) holders += held->Placement + " ";
        }
        return holders.empty() ? "none" : holders;
    });
}

InputLocker* InputLocker::Instance() {
    return core::ProjectContext::TryGetInstance<InputLocker>();
}

InputLocker::InputLock InputLocker::Hold(std::string_view placement, float atMost) {
    InputLock lock;
    if (InputLocker* locker = Instance())
        lock._held = std::make_shared<InputLock::Held>(*locker, placement, atMost);
    return lock;
}

bool InputLocker::IsLocked() {
    const InputLocker* locker = Instance();
    return locker && !locker->_inputLocks.empty();
}

void InputLocker::UnlockAll() {
    if (InputLocker* locker = Instance()) {
        for (const auto* held : std::exchange(locker->_inputLocks, {})) engine::Kill(held->End);
        locker->ShowView();
    }
}

void InputLocker::ShowView() {
    _lockView->SetActive(!_inputLocks.empty());
}

void LockedClick(const engine::Tracked& owner,
    std::string_view placement,
    std::function<void()> action,
    std::string_view soundId) {
    if (InputLocker::IsLocked()) return;  // another finger or the back key was faster
    Playback().PlaySound(soundId,
        {.OnPlaySoundFinished = [lock = InputLocker::Lock(placement),
                                    action = engine::Guard(owner, std::move(action))]() mutable {
            lock.Unlock();
            action();
        }});
}

}  // namespace ui
