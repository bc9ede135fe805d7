#pragma once

#include "engine/base/Ref.h"
#include "engine/data/Json.h"

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

namespace engine {

/// Thrown for a class, method or constant that no plugin has, and for a value of the wrong type.
class BridgeError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// A function that a plugin calls with the name and data of a message. All copies of it count as the same
/// handler.
using MessageHandler = std::shared_ptr<const std::function<void(const std::string&, const std::string&)>>;

/// An object that is passed to a plugin: its class and the values it was made from.
struct BridgeObject;

using BridgeValue = std::variant<std::monostate,
    bool,
    int,
    std::int64_t,
    float,
    std::string,
    MessageHandler,
    std::shared_ptr<const BridgeObject>>;

struct BridgeObject {
    std::string Class;
    std::vector<BridgeValue> Parts;
};

std::string Describe(const BridgeValue& value);
/// The method's name with the types of its arguments, such as `ShowBanner(text, text, int)`, because several
/// methods may have the same name.
std::string Signature(std::string_view method, const std::vector<BridgeValue>& arguments);

template <class T>
BridgeValue ToBridge(T&& value) {
    using Plain = std::remove_cvref_t<T>;
    if constexpr (std::is_constructible_v<std::string, T> && !std::is_same_v<Plain, std::nullptr_t>) {
        return std::string(std::forward<T>(value));
    } else if constexpr (std::is_same_v<Plain, std::optional<std::string>>) {
        return value ? BridgeValue(*value) : BridgeValue();
    } else {
        return BridgeValue(std::in_place_type<Plain>, std::forward<T>(value));
    }
}

[[noreturn]] void ThrowWrongKind(const BridgeValue& value);

template <class T>
T FromBridge(const BridgeValue& value) {
    if constexpr (std::is_void_v<T>) {
        return;
    } else if constexpr (std::is_same_v<T, std::optional<std::string>>) {
        if (std::holds_alternative<std::monostate>(value)) return std::nullopt;
        return FromBridge<std::string>(value);
    } else {
        if (const T* held = std::get_if<T>(&value)) return *held;
        ThrowWrongKind(value);
    }
}

/// A native plugin, or its stand-in on a desktop. Derived classes list their methods in the constructor.
class Plugin : public Tracked {
public:
    BridgeValue Call(std::string_view method, const std::vector<BridgeValue>& arguments);
    BridgeValue Field(std::string_view name) const;

    const std::string& Name() const { return _name; }
    /// Changes what this plugin answers. Only the given members change, so scripts and tests name just what
    /// matters to them.
    void SetAnswers(const Json& answers);

protected:
    /// Adds a method to the plugin. Its parameter types are those of the function.
    template <class F>
    void Method(std::string name, F function) {
        AddMethod(std::move(name), std::function(std::move(function)));
    }
    void Constant(std::string name, BridgeValue value) { _constants[std::move(name)] = std::move(value); }
    const Json& Answers() const { return _answers; }
    virtual void OnAnswers() {}

private:
    friend class PluginBridge;
    using Callable = std::function<BridgeValue(const std::vector<BridgeValue>&)>;

    template <class R, class... A>
    void AddMethod(std::string name, std::function<R(A...)> function) {
        const std::string key = Signature(name, {BridgeValue(std::in_place_type<std::remove_cvref_t<A>>)...});
        _methods[key] = [function = std::move(function)](const std::vector<BridgeValue>& arguments) {
            return CallTyped(function, arguments, std::index_sequence_for<A...>());
        };
    }

    template <class R, class... A, std::size_t... I>
    static BridgeValue CallTyped(const std::function<R(A...)>& function,
        [[maybe_unused]] const std::vector<BridgeValue>& arguments,
        std::index_sequence<I...>) {
        if constexpr (std::is_void_v<R>) {
            function(FromBridge<std::remove_cvref_t<A>>(arguments[I])...);
            return {};
        } else {
            return ToBridge(function(FromBridge<std::remove_cvref_t<A>>(arguments[I])...));
        }
    }

    std::string _name;
    std::map<std::string, Callable, std::less<>> _methods;
    std::map<std::string, BridgeValue, std::less<>> _constants;
    Json _answers;
};

}  // namespace engine
