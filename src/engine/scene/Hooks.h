#pragma once

#include "engine/scene/Node.h"

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

namespace engine {

/// Calls the components' hooks at the right times and keeps who listens to the repeated ones.
class HookRunner {
public:
    HookRunner();

    /// Brings a component's state in line with its switches, after they or the tree changed.
    void Refresh(Component& component);
    /// The same for a whole tree: all OnCreate in file order, then all OnEnable; or all OnDisable.
    void Refresh(Node& node);
    /// OnDisable and OnDestroy, parents first.
    void End(Node& node);
    void End(Component& component);
    /// Keeps what was destroyed until the frame's end.
    void Bury(std::unique_ptr<Node> node) { _deadNodes.push_back(std::move(node)); }
    void Bury(std::unique_ptr<Component> component) { _deadComponents.push_back(std::move(component)); }

    /// Effective components with that hook, in order of creation. It is a copy: hooks may change everything.
    std::vector<Component*> Listeners(Hook hook) const;
    void RunStarts();
    /// Frees what was destroyed. The frame's last step does it, and the app's end.
    void Free();
    std::uint64_t NextSerial() { return ++_lastSerial; }

private:
    void Create(Component& component);
    void Enable(Component& component);
    void Disable(Component& component);
    template <class F>
    void Call(Component& component, Hook hook, const char* name, F&& function);
    void RunFrame(Hook hook);
    double RestsFor(Hook hook) const;

    std::map<Hook, std::map<std::uint64_t, Component*>> _listeners;
    std::vector<Ref<Component>> _unstarted;
    std::vector<std::unique_ptr<Node>> _deadNodes;
    std::vector<std::unique_ptr<Component>> _deadComponents;
    std::uint64_t _lastSerial = 0;
};

HookRunner& Hooks();

}  // namespace engine
