#pragma once

#include <optional>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <utility>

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
    Result(T value) : _value(std::move(value)) {}
    Result(E fault) requires(!std::is_same_v<T, E>) : _fault(std::move(fault)) {}
    template <class F>
    requires std::is_convertible_v<F, E> Result(Fail<F> fail) : _fault(std::move(fail.Fault)) {}

    bool Ok() const { return _value.has_value(); }
    explicit operator bool() const { return Ok(); }
    T& Value() & { return Held(_value); }
    const T& Value() const& { return Held(_value); }
    T&& Value() && { return std::move(Held(_value)); }
    T& operator*() & { return Value(); }
    const T& operator*() const& { return Value(); }
    T&& operator*() && { return std::move(*this).Value(); }
    T* operator->() { return &Value(); }
    const T* operator->() const { return &Value(); }
    T ValueOr(T other) && { return Ok() ? std::move(*this).Value() : std::move(other); }
    const E& Fault() const {
        if (!Ok()) return _fault;
        throw std::logic_error("the result has no fault");
    }

private:
    template <class Value>
    static auto& Held(Value& value) {
        if (value) return *value;
        throw std::logic_error("the result holds a fault, no value");
    }
    std::optional<T> _value;
    E _fault{};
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
