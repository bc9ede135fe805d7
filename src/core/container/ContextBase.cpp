#include "core/container/ContextBase.h"

#include "engine/base/ClassName.h"
#include "engine/base/Log.h"

#include <algorithm>
#include <string>

namespace core {

void ContextBase::AddObject(NewObject object, std::shared_ptr<void> owned) {
    IVInitialize* service = object.Starts ? object.Starts->Service : nullptr;
    for (const auto& [type, named] : object.Names) {
        if (!_isUnloaded && FindBound(type)) throw VMultipleInstanceException(std::string(type.FullName()));
    }
    if (owned) _owned.push_back({service, std::move(owned)});
    // An object that is bound after `Unload` can't be found. It is only kept, because its binder has a
    // reference to it.
    if (_isUnloaded) return;

    for (const auto& [type, named] : object.Names) _bound.push_back({type, {named, service}});
    for (const auto& [type, named] : object.Names) {
        const auto tell = [changed = type](auto&...) { AllContexts().OnChanged(changed); };
        if (service && !service->IsInitialized()) service->Initialized.Add(*this, tell);
        tell();
        if (!IsLazy(type)) AllContexts().TypeBound.Raise(type);
    }
    if (object.Unloads && std::ranges::find(_unloads, object.Unloads) == _unloads.end()) {
        _unloads.push_back(object.Unloads);
    }
    const auto isSame = [service](const Startable& known) { return known.Service == service; };
    if (!service || std::ranges::any_of(_startables, isSame)) return;
    _startables.push_back(*object.Starts);
    if (_isInitialized) Start(*object.Starts);
}

void ContextBase::AddLazy(const std::vector<TypeKey>& types, const std::function<void()>& make) {
    for (const TypeKey type : types) {
        if (FindBound(type) || IsLazy(type)) throw VMultipleInstanceException(std::string(type.FullName()));
    }
    for (const TypeKey type : types) _lazy.push_back({type, make});
    for (const TypeKey type : types) {
        AllContexts().OnChanged(type);  // makes the service if somebody waits
        AllContexts().TypeBound.Raise(type);
    }
}

bool ContextBase::IsLazy(TypeKey type) const {
    return std::ranges::any_of(_lazy, [type](const Lazy& lazy) { return lazy.Type == type; });
}

BoundService ContextBase::FindBound(TypeKey type) const {
    const auto found =
        std::ranges::find_if(_bound, [type](const auto& bound) { return bound.first == type; });
    return found == _bound.end() ? BoundService{} : found->second;
}

BoundService ContextBase::Find(TypeKey type) {
    if (_isUnloaded) return {};
    if (const BoundService bound = FindBound(type)) return bound;
    const auto lazy = std::ranges::find_if(_lazy, [type](const Lazy& known) { return known.Type == type; });
    if (lazy == _lazy.end()) return {};
    const auto make = lazy->Make;  // a copy, because making the service may bind more lazy ones
    make();
    return FindBound(type);
}

std::vector<TypeKey> ContextBase::GetBoundTypes() const {
    std::vector<TypeKey> types;
    for (const auto& [type, service] : _bound) types.push_back(type);
    for (const Lazy& lazy : _lazy) types.push_back(lazy.Type);
    return types;
}

void ContextBase::Initialize() {
    if (_isInitialized || _isUnloaded) return;
    _isInitialized = true;
    const auto startables = _startables;  // a copy, because a service that starts may bind more services
    for (const Startable& starting : startables) Start(starting);
}

void ContextBase::Start(const Startable& starting) {
    IVInitialize& service = *starting.Service;
    const auto tell = [](IVInitialize& started) { AllContexts().ObjectInitialized.Raise(started); };
    if (service.IsInitialized()) return tell(service);
    service.Initialized.Add(*this, tell);

    const std::string name = engine::ClassName(typeid(service));
    if (!starting.Dependencies)
        throw std::logic_error("bind " + name + " by its own class, not an interface");
    if (starting.Dependencies->empty()) return StartNow(service);
    AllContexts().WaitFor(
        *starting.Dependencies, Readiness::Initialized, *this, {name, &service, {}}, [this, &service] {
            StartNow(service);
        });
}

void ContextBase::StartNow(IVInitialize& service) {
    const auto isSame = [&service](const Owned& owned) { return owned.Service == &service; };
    std::stable_partition(_owned.begin(), _owned.end(), [&](const Owned& owned) { return !isSame(owned); });
    try {
        service.Initialize();
    } catch (const std::exception& error) {
        engine::Log().Error("could not start " + engine::ClassName(typeid(service)) + ": " + error.what());
        throw;
    }
}

void ContextBase::Unload() {
    if (!_isInitialized || _isUnloaded) return;
    const auto unloads = _unloads;
    for (IVUnload* service : unloads) {
        if (!service->IsUnloaded()) service->Unload();
    }
    AllContexts().StopWaits(*this);
    _lazy.clear();
    _startables.clear();
    _unloads.clear();
    _isUnloaded = true;
}

void ContextBase::Clear() {
    _isUnloaded = true;
    EndLife();  // ends all waits of this container, so that nothing starts any more
    while (!_owned.empty()) {
        const std::shared_ptr<void> last = std::move(_owned.back().Object);
        _owned.pop_back();
    }
}

void ContextBase::TakeOver(ContextBase& other) {
    std::ranges::move(std::exchange(other._owned, {}), std::back_inserter(_owned));
}

}  // namespace core
