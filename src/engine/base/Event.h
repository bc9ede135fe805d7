#pragma once

#include "engine/base/Guarded.h"
#include "engine/base/Ref.h"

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
    friend class Subscriptions;
    explicit Token(std::uint64_t id) : _id(id) {}
    std::uint64_t _id = 0;
};

/// The part of an event that doesn't depend on its arguments.
class Subscriptions {
public:
    Subscriptions() = default;
    Subscriptions(const Subscriptions&) = delete;
    Subscriptions& operator=(const Subscriptions&) = delete;

    void Remove(Token& token);
    void RemoveAll(const Tracked& owner);
    void Clear() { _slots.clear(); }
    /// The number of subscribers whose owners still live.
    std::size_t Count() const;
    bool Empty() const { return Count() == 0; }

protected:
    // The bytes of a method pointer: pointers of different classes can't be compared directly.
    using Key = std::array<unsigned char, 16>;
    struct Slot {
        virtual ~Slot() = default;
        std::uint64_t Id = 0;
        std::shared_ptr<Life> Owner;
        Key Method{};
    };

    template <class M>
    static Key KeyOf(M method) {
        static_assert(sizeof(method) <= sizeof(Key));
        Key key{};
        std::memcpy(key.data(), &method, sizeof(method));
        return key;
    }
    Token Add(const Tracked& owner, const Key& method, std::shared_ptr<Slot> slot);
    void RemoveFirst(const Tracked& owner, const Key& method);

    std::vector<std::shared_ptr<Slot>> _slots;

private:
    std::uint64_t _lastId = 0;
};

/// An event calls its subscribers in the order in which they were added. A change during a call counts from
/// the next call on: a new subscriber isn't called yet, and a removed one is still called. A subscriber whose
/// owner has died is never called.
template <class... A>
class Event : public Subscriptions {
public:
    template <class F>
    requires std::is_invocable_v<F&, A...> Token Add(const Tracked& owner, F function) {
        return Subscriptions::Add(owner, {}, std::make_shared<Handler>(std::move(function)));
    }
    template <class T, class R, class... B>
    Token Add(T& owner, R (T::*method)(B...)) {
        return Subscriptions::Add(owner,
            KeyOf(method),
            std::make_shared<Handler>([&owner, method](A... args) { Call(owner, method, args...); }));
    }
    using Subscriptions::Remove;
    /// Removes the first subscription of this method. If it was added twice, the other one stays.
    template <class T, class R, class... B>
    void Remove(T& owner, R (T::*method)(B...)) {
        RemoveFirst(owner, KeyOf(method));
    }

    void Raise(A... args) {
        if (_slots.empty()) return;
        const auto slots = _slots;  // a copy, because a subscriber may destroy this event
        for (const auto& slot : slots) {
            if (slot->Owner->Lasts())
                Guarded("event handler", [&] { static_cast<const Handler&>(*slot).Function(args...); });
        }
    }

private:
    struct Handler final : Slot {
        explicit Handler(std::function<void(A...)> function) : Function(std::move(function)) {}
        std::function<void(A...)> Function;
    };

    template <class T, class R, class... B>
    static void Call(T& owner, R (T::*method)(B...), A&... args) {
        if constexpr (sizeof...(B) == sizeof...(A)) {
            (owner.*method)(args...);
        } else {
            static_assert(sizeof...(B) == 0, "a handler takes all arguments or none");
            (owner.*method)();
        }
    }
};

}  // namespace engine
