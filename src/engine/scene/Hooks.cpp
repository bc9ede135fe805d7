#include "engine/scene/Hooks.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Guarded.h"
#include "engine/base/Log.h"
#include "engine/base/Singletons.h"
#include "engine/data/Types.h"
#include "engine/run/Frame.h"
#include "engine/run/Routine.h"

#include <algorithm>
#include <array>
#include <utility>

namespace engine {

namespace {

constexpr std::array Repeated{Hook::Frame, Hook::Late, Hook::Resized, Hook::Focus, Hook::Pause};

void Collect(Node& node, std::vector<Component*>& components) {
    for (const auto& component : node.Components()) components.push_back(component.get());
    for (const auto& child : node.Children()) Collect(*child, components);
}

void StopRoutines(const Node& node) {
    StopAll(node);
    for (const auto& child : node.Children()) StopRoutines(*child);
}

void ReportFailure(const char* hook, const Component& component) {
    ReportCurrentException(Format("{0} of {1} on {2}",
        hook,
        Types().NameOf(ComponentClass::Of(component).Type),
        component.GetNode().Path()));
}

}  // namespace

HookRunner& Hooks() {
    return Singleton<HookRunner>();
}

HookRunner::HookRunner() {
    Frames().Attach(
        Step::Start, "OnStart", [this] { RunStarts(); }, [this] { return _unstarted.empty() ? Forever : 0; });
    Frames().Attach(
        Step::Frame, "OnFrame", [this] { RunFrame(Hook::Frame); }, [this] { return RestsFor(Hook::Frame); });
    Frames().Attach(
        Step::Late, "OnLate", [this] { RunFrame(Hook::Late); }, [this] { return RestsFor(Hook::Late); });
    Frames().Attach(
        Step::Free, "freeing", [this] { Free(); }, Follows);
}

template <class F>
void HookRunner::Call(Component& component, Hook hook, const char* name, F&& function) {
    if (!component._class->Has(hook)) return;
    try {
        function();
    } catch (...) {
        ReportFailure(name, component);
        if (hook == Hook::Create) component._isOn = false;
    }
}

void HookRunner::Create(Component& component) {
    component._isCreated = true;
    Call(component, Hook::Create, "OnCreate", [&] { component.OnCreate(); });
}

void HookRunner::Enable(Component& component) {
    component._isEffective = true;
    for (const Hook hook : Repeated) {
        if (component._class->Has(hook)) _listeners[hook][component._serial] = &component;
    }
    if (!component._isStarted) _unstarted.push_back(component);
    Call(component, Hook::Enable, "OnEnable", [&] { component.OnEnable(); });
}

void HookRunner::Disable(Component& component) {
    component._isEffective = false;
    for (const Hook hook : Repeated) {
        if (component._class->Has(hook)) _listeners[hook].erase(component._serial);
    }
    Call(component, Hook::Disable, "OnDisable", [&] { component.OnDisable(); });
}

void HookRunner::Refresh(Component& component) {
    const bool isAwake = component.IsAwake();
    if (isAwake && !component._isCreated) Create(component);
    // `OnCreate` may have switched off or destroyed the component.
    const bool isEffective = component.GetLife()->Lasts() && component._isOn && component.IsAwake();
    if (isEffective && !component._isEffective) Enable(component);
    if (!isEffective && component._isEffective) Disable(component);
}

void HookRunner::Refresh(Node& node) {
    std::vector<Component*> components;
    Collect(node, components);
    if (node.ActiveInTree()) {
        // All components are created, even if a hook switches the node off meanwhile.
        std::vector<Component*> toCreate;
        for (Component* component : components) {
            if (!component->_isCreated && component->IsAwake()) toCreate.push_back(component);
        }
        for (Component* component : toCreate) {
            if (component->GetLife()->Lasts() && !component->_isCreated) Create(*component);
        }
    }
    for (Component* component : components) {
        if (!component->GetLife()->Lasts()) continue;
        const bool isAwake = component->IsAwake();
        const bool isEffective = isAwake && component->_isOn && component->_isCreated;
        if (isEffective && !component->_isEffective) Enable(*component);
        if (!isEffective && component->_isEffective) Disable(*component);
        if (!isAwake) StopAll(*component);
    }
    if (!node.ActiveInTree()) StopRoutines(node);
}

void HookRunner::End(Component& component) {
    if (component._isEffective) Disable(component);
    if (std::exchange(component._isCreated, false)) {
        Call(component, Hook::Destroy, "OnDestroy", [&] { component.OnDestroy(); });
    }
}

void HookRunner::End(Node& node) {
    std::vector<Component*> components;
    Collect(node, components);
    for (Component* component : components) {
        if (component->GetLife()->Lasts() && component->_isEffective) Disable(*component);
    }
    for (Component* component : components) {
        if (component->GetLife()->Lasts()) End(*component);
    }
}

std::vector<Component*> HookRunner::Listeners(Hook hook) const {
    std::vector<Component*> listeners;
    if (const auto found = _listeners.find(hook); found != _listeners.end()) {
        listeners.reserve(found->second.size());
        for (const auto& [serial, component] : found->second) listeners.push_back(component);
    }
    return listeners;
}

void HookRunner::RunStarts() {
    // `OnStart` may create more components. They start in the same frame, too, before it is laid out.
    for (int round = 0; !_unstarted.empty(); ++round) {
        if (round == 100) {
            Log().Error("OnStart keeps creating components; the rest starts in the next frame");
            return;
        }
        for (const Ref<Component>& waiting : std::exchange(_unstarted, {})) {
            Component* component = waiting.Get();
            if (!component || !component->_isEffective || component->_isStarted) continue;
            component->_isStarted = true;
            Call(*component, Hook::Start, "OnStart", [&] { component->OnStart(); });
        }
    }
}

void HookRunner::RunFrame(Hook hook) {
    const float dt = Clock().Dt;
    for (Component* component : Listeners(hook)) {
        if (!component->_isEffective || !component->_isStarted) continue;
        if (hook == Hook::Frame) {
            Call(*component, hook, "OnFrame", [&] { component->OnFrame(dt); });
        } else {
            Call(*component, hook, "OnLate", [&] { component->OnLate(dt); });
        }
    }
}

double HookRunner::RestsFor(Hook hook) const {
    double shortest = Forever;
    const auto found = _listeners.find(hook);
    if (found == _listeners.end()) return shortest;
    for (const auto& [serial, component] : found->second) {
        double rest = 0;  // a component whose `RestsFor` throws gets every frame
        try {
            rest = component->RestsFor();
        } catch (...) {
            ReportFailure("RestsFor", *component);
        }
        shortest = std::min(shortest, rest);
    }
    return shortest;
}

void HookRunner::Free() {
    while (!_deadComponents.empty() || !_deadNodes.empty()) {  // a destructor may destroy more nodes
        const auto components = std::exchange(_deadComponents, {});
        const auto nodes = std::exchange(_deadNodes, {});
    }
}

}  // namespace engine
