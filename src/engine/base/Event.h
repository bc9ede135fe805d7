#pragma once

#include "engine/base/Guarded.h"
#include "engine/base/Ref.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <cstring>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace engine {

/// Identifies one subscription of one event.
class Token {
public:
    Token() = default;
    explicit operator bool() const { return _id != 0; }

private:
    template <class...>
    friend class Event;
    explicit Token(std::uint64_t id) : _id(id) {}
    std::uint64_t _id = 0;
};

/// An event calls its subscribers in the order in which they were added. A change during a call counts from
/// the next call on: a new subscriber isn't called yet, and a removed one is still called. A subscriber whose
/// owner has died is never called.
template <class... A>
class Event {
public:
    Event() = default;
    Event(const Event&) = delete;
    Event& operator=(const Event&) = delete;

    template <class F>
    requires std::is_invocable_v<F&, A...> Token Add(const Tracked& owner, F function) {
        return AddSlot(owner, std::move(function), {});
    }
    template <class T, class R, class... B>
    Token Add(T& owner, R (T::*method)(B...)) {
        return AddSlot(
            owner, [&owner, method](A... args) { Call(owner, method, args...); }, MethodKey(method));
    }
    /// Removes the first subscription of this method. If it was added twice, the other one stays.
    template <class T, class R, class... B>
    void Remove(T& owner, R (T::*method)(B...)) {
        const Key key = MethodKey(method);
        RemoveFirst([&](const Slot& slot) { return slot.Owner == owner.GetLife() && slot.Method == key; });
    }
    void Remove(Token& token) {
        RemoveFirst([&](const Slot& slot) { return slot.Id == token._id; });
        token = {};
    }
    void RemoveAll(const Tracked& owner) {
        std::erase_if(_slots, [&](const auto& slot) { return slot->Owner == owner.GetLife(); });
    }
    void Clear() { _slots.clear(); }
    /// The number of subscribers whose owners still live.
    std::size_t Count() const {
        return static_cast<std::size_t>(std::count_if(
            _slots.begin(), _slots.end(), [](const auto& slot) { return slot->Owner->Lasts(); }));
    }
    bool Empty() const { return Count() == 0; }

    void Raise(A... args) {
        if (_slots.empty()) return;
        const auto slots = _slots;  // a copy, because a subscriber may destroy this event
        for (const auto& slot : slots) {
            if (slot->Owner->Lasts()) Guarded("event handler", [&] { slot->Function(args...); });
        }
    }

private:
    // The bytes of a method pointer: pointers of different classes can't be compared directly.
    using Key = std::array<unsigned char, 16>;
    struct Slot {
        std::uint64_t Id;
        std::shared_ptr<Life> Owner;
        std::function<void(A...)> Function;
        Key Method;
    };

    template <class M>
    static Key MethodKey(M method) {
        static_assert(sizeof(method) <= sizeof(Key));
        Key key{};
        std::memcpy(key.data(), &method, sizeof(method));
        return key;
    }
    template <class T, class R, class... B>
    static void Call(T& owner, R (T::*method)(B...), A&... args) {
        if constexpr (sizeof...(B) == sizeof...(A)) {
            (owner.*method)(args...);
        } else {
            static_assert(sizeof...(B) == 0, "a handler takes all arguments or none");
            (owner.*method)();
        }
    }
    Token AddSlot(const Tracked& owner, std::function<void(A...)> function, Key method) {
        std::erase_if(_slots, [](const auto& slot) { return !slot->Owner->Lasts(); });
        _slots.push_back(
            std::make_shared<Slot>(Slot{++_lastId, owner.GetLife(), std::move(function), method}));
        return Token(_lastId);
    }
    template <class P>
    void RemoveFirst(P matches) {
        const auto at =
            std::find_if(_slots.begin(), _slots.end(), [&](const auto& slot) { return matches(*slot); });
        if (at != _slots.end()) _slots.erase(at);
    }

    std::vector<std::shared_ptr<Slot>> _slots;
    std::uint64_t _lastId = 0;
};

}  // namespace engine
