#pragma once

#include "engine/base/Ref.h"
#include "engine/data/Fields.h"

#include <cstdint>
#include <memory>
#include <type_traits>
#include <typeindex>
#include <vector>

namespace engine {

class Node;
void Destroy(Component& component);

/// A component: one ability of a node. Derived classes override hooks as public functions, because the engine
/// looks for them when it compiles. Hooks that aren't overridden cost nothing.
class Component : public Tracked {
public:
    ~Component() override;

    Node& GetNode() const { return *_node; }
    template <class T>
    T* Get() const;  // the component of type T on the same node

    bool Enabled() const { return _isOn; }
    void SetEnabled(bool isOn);
    /// Whether the component is enabled and its node active in the tree.
    bool Effective() const;
    bool IsAwake() const override;  // whether its node is active in the tree

    void Fields(Visitor&) {}

    virtual void OnCreate() {}   // once, when the node is first active in the tree
    virtual void OnEnable() {}   // each time the component becomes effective
    virtual void OnDisable() {}  // each time the component stops being effective
    virtual void OnStart() {}    // once, before the first `OnFrame` and the first picture
    virtual void OnFrame(float) {}
    virtual void OnLate(float) {}
    virtual void OnResized() {}  // the width or height of its rectangle has changed
    virtual void OnFocus(bool) {}
    virtual void OnPause(bool) {}
    virtual void OnDestroy() {}  // once, and only if `OnCreate` ran
    virtual void OnFields() {}   // its fields were read or copied; it must not touch other components yet

    /// The seconds for which `OnFrame` and `OnLate` needn't be called, unless something else happens. The
    /// game can sleep then. By default, a component with `OnFrame` needs every frame, and one with only
    /// `OnLate` needs none.
    virtual double RestsFor() const;

private:
    friend class Node;
    friend class HookRunner;
    friend struct ComponentClass;
    friend void Destroy(Component& component);

    const struct ComponentClass* _class = nullptr;
    Node* _node = nullptr;
    std::uint64_t _serial = 0;  // the component's number; later components have higher ones
    bool _isOn = true;
    bool _isCreated = false;
    bool _isEffective = false;  // true between `OnEnable` and `OnDisable`
    bool _isStarted = false;
};

enum class Hook : unsigned {
    Create = 1,
    Enable = 2,
    Disable = 4,
    Start = 8,
    Frame = 16,
    Late = 32,
    Resized = 64,
    Focus = 128,
    Pause = 256,
    Destroy = 512,
};

/// The components that a class needs on its node: `using Needs = With<Rect, Image>;`. They are added before
/// it.
template <class... T>
struct With {};

struct ComponentClass {
    std::type_index Type;
    unsigned Hooks;
    std::unique_ptr<Component> (*Make)();
    void (*Visit)(Component& component, Visitor& visit);
    std::vector<const ComponentClass*> Needs;

    bool Has(Hook hook) const { return (Hooks & static_cast<unsigned>(hook)) != 0; }
    static const ComponentClass& Of(const Component& component) { return *component._class; }
    std::unique_ptr<Component> MakeOne() const;
};

template <class T>
constexpr unsigned HooksOf() {
    using Plain = void (Component::*)();
    using Timed = void (Component::*)(float);
    using Switched = void (Component::*)(bool);
    const auto bit = [](Hook hook, bool isPlain) { return isPlain ? 0u : static_cast<unsigned>(hook); };
    return bit(Hook::Create, std::is_same_v<decltype(&T::OnCreate), Plain>) |
           bit(Hook::Enable, std::is_same_v<decltype(&T::OnEnable), Plain>) |
           bit(Hook::Disable, std::is_same_v<decltype(&T::OnDisable), Plain>) |
           bit(Hook::Start, std::is_same_v<decltype(&T::OnStart), Plain>) |
           bit(Hook::Frame, std::is_same_v<decltype(&T::OnFrame), Timed>) |
           bit(Hook::Late, std::is_same_v<decltype(&T::OnLate), Timed>) |
           bit(Hook::Resized, std::is_same_v<decltype(&T::OnResized), Plain>) |
           bit(Hook::Focus, std::is_same_v<decltype(&T::OnFocus), Switched>) |
           bit(Hook::Pause, std::is_same_v<decltype(&T::OnPause), Switched>) |
           bit(Hook::Destroy, std::is_same_v<decltype(&T::OnDestroy), Plain>);
}

namespace detail {
template <class... T>
std::vector<const ComponentClass*> ClassesOf(With<T...>);
template <class T>
std::vector<const ComponentClass*> NeedsOf() {
    if constexpr (requires { typename T::Needs; }) {
        return ClassesOf(typename T::Needs{});
    } else {
        return {};
    }
}
}  // namespace detail

template <class T>
const ComponentClass& ClassOf() {
    static const ComponentClass type{typeid(T),
        HooksOf<T>(),
        []() -> std::unique_ptr<Component> {
            if constexpr (std::is_abstract_v<T>) {
                return nullptr;
            } else {
                return std::make_unique<T>();
            }
        },
        [](Component& component, Visitor& visit) { static_cast<T&>(component).Fields(visit); },
        detail::NeedsOf<T>()};
    return type;
}

template <class... T>
std::vector<const ComponentClass*> detail::ClassesOf(With<T...>) {
    return {&ClassOf<T>()...};
}

}  // namespace engine
