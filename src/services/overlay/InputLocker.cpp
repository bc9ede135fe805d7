#include "services/overlay/InputLocker.h"

#include "core/container/ProjectContext.h"
#include "engine/debug/Dump.h"
#include "ui/sound/PlaybackController.h"

#include <algorithm>
#include <utility>

namespace services {

struct InputLocker::InputLock::Held {
    engine::Ref<InputLocker> Locker;
    std::uint64_t Id;

    Held(InputLocker& locker, std::uint64_t id) : Locker(locker), Id(id) {}
    ~Held() { Release(); }
    Held(const Held&) = delete;
    Held& operator=(const Held&) = delete;

    void Release() {
        if (auto* locker = Locker.Get()) locker->Remove(Id);
    }
};

void InputLocker::InputLock::Unlock() {
    if (_held) _held->Release();
}

bool InputLocker::InputLock::IsActiveLock() const {
    const auto* locker = _held ? _held->Locker.Get() : nullptr;
    return locker && locker->Has(_held->Id);
}

void InputLocker::Fields(engine::Visitor& visit) {
    VISIT(_lockView);
}

void InputLocker::OnCreate() {
    engine::Reports().Add("input locks", [self = engine::Ref<InputLocker>(*this)] {
        std::string holders;
        if (const auto* locker = self.Get()) {
            for (const Entry& entry : locker->_inputLocks) holders += entry.Placement + " ";
        }
        return holders.empty() ? "none" : holders;
    });
}

InputLocker* InputLocker::Instance() {
    return core::ProjectContext::TryGetInstance<InputLocker>();
}

InputLocker::InputLock InputLocker::Lock(std::string_view placement) {
    InputLock lock;
    if (InputLocker* locker = Instance()) {
        const std::uint64_t id = ++locker->_lockId;
        locker->_inputLocks.push_back({id, std::string(placement)});
        locker->ShowView();
        lock._held = std::make_shared<InputLock::Held>(*locker, id);
    }
    return lock;
}

bool InputLocker::IsLocked() {
    const InputLocker* locker = Instance();
    return locker && !locker->_inputLocks.empty();
}

void InputLocker::UnlockAll() {
    if (InputLocker* locker = Instance()) {
        locker->_inputLocks.clear();
        locker->ShowView();
    }
}

void InputLocker::Remove(std::uint64_t id) {
    std::erase_if(_inputLocks, [&](const Entry& entry) { return entry.Id == id; });
    ShowView();
}

bool InputLocker::Has(std::uint64_t id) const {
    return std::any_of(
        _inputLocks.begin(), _inputLocks.end(), [&](const Entry& entry) { return entry.Id == id; });
}

void InputLocker::ShowView() {
    _lockView->SetActive(!_inputLocks.empty());
}

void LockedClick(const engine::Tracked& owner, std::string_view placement, std::function<void()> action) {
    if (InputLocker::IsLocked()) return;  // another finger, or the back key, was first
    ui::Playback().PlaySound(ui::SoundType::button_click,
        {.OnPlaySoundFinished = [lock = InputLocker::Lock(placement),
                                    action = engine::Guard(owner, std::move(action))]() mutable {
            lock.Unlock();
            action();
        }});
}

}  // namespace services
