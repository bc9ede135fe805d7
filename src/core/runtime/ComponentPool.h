#pragma once

#include "engine/scene/Clone.h"
#include "engine/scene/Node.h"

#include <algorithm>
#include <concepts>
#include <vector>

namespace core {

/// Uses copies of one object again and again: the rows of a list, the cells of a calendar. What is given back
/// sleeps where it is until it is wanted again. The copies belong to the scene and end with it.
template <std::derived_from<engine::Component> T>
class ComponentPool {
public:
    /// Copies come below the parent. With `adopts` those already there join the pool: the sleeping ones as
    /// idle, the others as given out.
    ComponentPool(T& original, engine::Node& parent, bool adopts = false)
        : _original(original), _parent(parent) {
        if (!adopts) return;
        for (T* found : parent.AllBelow<T>()) (found->GetNode().Active() ? _active : _idle).push_back(*found);
    }

    /// Awake, and the last of those given out.
    T& GetObject() {
        Forget();
        engine::Ref<T> object;
        if (_idle.empty()) {
            object = engine::Clone(*_original, _parent.Get());
        } else {
            object = _idle.back();
            _idle.pop_back();
        }
        _active.push_back(object);
        object->GetNode().SetActive(true);
        return *object;
    }
    /// Twice is once.
    void ReturnToPool(T& object) {
        const auto at = std::find(_active.begin(), _active.end(), &object);
        if (at == _active.end()) return;
        _active.erase(at);
        _idle.push_back(object);
        object.GetNode().SetActive(false);  // which ends its routines
    }
    /// All but the first ones.
    void ReturnToPool(std::size_t restCount) {
        Forget();
        while (_active.size() > restCount) ReturnToPool(*_active.back());
    }
    /// Those given out, in that order.
    const std::vector<engine::Ref<T>>& Active() {
        Forget();
        return _active;
    }

private:
    void Forget() {  // what was destroyed meanwhile
        std::erase_if(_active, [](const auto& object) { return !object; });
        std::erase_if(_idle, [](const auto& object) { return !object; });
    }

    engine::Ref<T> _original;
    engine::Ref<engine::Node> _parent;
    std::vector<engine::Ref<T>> _active;
    std::vector<engine::Ref<T>> _idle;
};

}  // namespace core
