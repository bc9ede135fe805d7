#pragma once

#include "engine/scene/Node.h"

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

namespace engine {

/// Calls the hooks of components at the right times, and knows which components have hooks for every frame.
class HookRunner {
public:
    HookRunner();

    /// Calls the hooks of a component that are due after it was switched on or off, or after the tree has
    /// changed.
    void Refresh(Component& component);
    /// Calls the hooks that are due in a whole tree: either all `OnCreate` in the order of the file and then
    /// all `OnEnable`, or all `OnDisable`.
    void Refresh(Node& node);
    /// Calls `OnDisable` and `OnDestroy` in a tree that is being destroyed, parents first.
    void End(Node& node);
    void End(Component& component);
    /// Keeps a destroyed object in memory until the end of the frame.
    void Bury(std::unique_ptr<Node> node) { _deadNodes.push_back(std::move(node)); }
    void Bury(std::unique_ptr<Component> component) { _deadComponents.push_back(std::move(component)); }

    /// All components with this hook that are enabled on active nodes, in the order of their creation. This
    /// is a copy, because hooks may change the list.
    std::vector<Component*> Listeners(Hook hook) const;
    void RunStarts();
    /// Frees destroyed objects. Called in the last step of a frame and when the app ends.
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
