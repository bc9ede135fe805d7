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

/// One ability of a node. Overridden hooks are public: the engine finds them at compile time,
/// and those not overridden cost nothing.
class Component : public Tracked {
public:
    ~Component() override;

    Node& GetNode() const { return *_node; }
    template <class T>
    T* Get() const;  // on the same node

    bool Enabled() const { return _isOn; }
    void SetEnabled(bool isOn);
    /// Enabled, and its node active in the tree.
    bool Effective() const;
    bool IsAwake() const override;  // its node is active in the tree

    void Fields(Visitor&) {}

    virtual void OnCreate() {}   // once, when the node is active in the tree for the first time
    virtual void OnEnable() {}   // each time it becomes effective
    virtual void OnDisable() {}  // each time it stops being effective
    virtual void OnStart() {}    // once, before the first OnFrame and the first picture
    virtual void OnFrame(float) {}
    virtual void OnLate(float) {}
    virtual void OnResized() {}  // its rectangle has another width or height
    virtual void OnFocus(bool) {}
    virtual void OnPause(bool) {}
    virtual void OnDestroy() {}  // once, only if OnCreate ran
    virtual void OnFields() {}   // after a reader or a clone wrote the fields; touch no other component

    /// For how many seconds OnFrame and OnLate have nothing to do unless something else happens. The game
    /// sleeps while nobody needs a frame. Who has OnFrame wants them all, OnLate only follows what others do.
    virtual double RestsFor() const;

private:
    friend class Node;
    friend class HookRunner;
    friend struct ComponentClass;
    friend void Destroy(Component& component);

    const struct ComponentClass* _class = nullptr;
    Node* _node = nullptr;
    std::uint64_t _serial = 0;  // order of creation
    bool _isOn = true;
    bool _isCreated = false;
    bool _isEffective = false;  // between OnEnable and OnDisable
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

/// Components that a class can't work without: `using Needs = With<Rect, Image>;`. They are added before it.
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
