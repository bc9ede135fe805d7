#pragma once

#include <optional>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <utility>
#include <variant>

namespace engine {

/// Marks a fault, for results whose value has the same type: `return Fail("no such file");`
template <class E>
struct Fail {
    E Fault;
    explicit Fail(E fault) : Fault(std::move(fault)) {}
};
Fail(const char*)->Fail<std::string>;

/// The result of a function: either a value or the fault that prevented it.
template <class T, class E = std::string>
class [[nodiscard]] Result {
public:
    Result(T value) : _state(std::in_place_index<0>, std::move(value)) {}
    Result(E fault) requires(!std::is_same_v<T, E>) : _state(std::in_place_index<1>, std::move(fault)) {}
    template <class F>
    requires std::is_convertible_v<F, E> Result(Fail<F> fail)
        : _state(std::in_place_index<1>, std::move(fail.Fault)) {}

    bool Ok() const { return _state.index() == 0; }
    explicit operator bool() const { return Ok(); }
    T& Value() & { return *Held(_state); }
    const T& Value() const& { return *Held(_state); }
    T&& Value() && { return std::move(*Held(_state)); }
    T& operator*() & { return Value(); }
    const T& operator*() const& { return Value(); }
    T&& operator*() && { return std::move(*this).Value(); }
    T* operator->() { return &Value(); }
    const T* operator->() const { return &Value(); }
    T ValueOr(T other) && { return Ok() ? std::move(*this).Value() : std::move(other); }
    const E& Fault() const {
        if (const E* fault = std::get_if<1>(&_state)) return *fault;
        throw std::logic_error("the result has no fault");
    }

private:
    template <class State>
    static auto* Held(State& state) {
        if (auto* value = std::get_if<0>(&state)) return value;
        throw std::logic_error("the result holds a fault, no value");
    }
    std::variant<T, E> _state;
};

/// The result of a function without a value: either success, `return {};`, or the fault that prevented it.
template <class E>
class [[nodiscard]] Result<void, E> {
public:
    Result() = default;
    Result(E fault) : _fault(std::move(fault)) {}
    template <class F>
    requires std::is_convertible_v<F, E> Result(Fail<F> fail) : _fault(std::move(fail.Fault)) {}

    bool Ok() const { return !_fault; }
    explicit operator bool() const { return Ok(); }
    const E& Fault() const {
        if (_fault) return *_fault;
        throw std::logic_error("the result has no fault");
    }

private:
    std::optional<E> _fault;
};

}  // namespace engine
