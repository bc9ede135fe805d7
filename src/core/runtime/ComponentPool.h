#pragma once

#include "engine/scene/Clone.h"
#include "engine/scene/Node.h"

#include <algorithm>
#include <concepts>
#include <vector>

namespace core {

/// Reuses copies of one object, such as the rows of a list or the cells of a calendar. Objects that are
/// returned stay in the scene, inactive, until they are needed again. They end with the scene.
template <std::derived_from<engine::Component> T>
class ComponentPool {
public:
    /// Makes a pool whose copies are placed below `parent`. With `adopts`, it also takes the objects that are
    /// there already: inactive ones as unused, active ones as given out.
    ComponentPool(T& original, engine::Node& parent, bool adopts = false)
        : _original(original), _parent(parent) {
        if (!adopts) return;
        for (T* found : parent.AllBelow<T>()) (found->GetNode().Active() ? _active : _idle).push_back(*found);
    }

    /// Gives out an object and activates it. It becomes the last one of `Active()`.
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
    /// Takes an object back. Doing so twice has no effect.
    void ReturnToPool(T& object) {
        const auto at = std::ranges::find(_active, &object);
        if (at == _active.end()) return;
        _active.erase(at);
        _idle.push_back(object);
        object.GetNode().SetActive(false);  // also stops its routines
    }
    /// Takes back all objects except the first `restCount`.
    void ReturnToPool(std::size_t restCount) {
        Forget();
        while (_active.size() > restCount) ReturnToPool(*_active.back());
    }
    /// The objects that are in use now, in the order in which they were given out.
    const std::vector<engine::Ref<T>>& Active() {
        Forget();
        return _active;
    }

private:
    void Forget() {  // drops objects that were destroyed meanwhile
        std::erase_if(_active, [](const auto& object) { return !object; });
        std::erase_if(_idle, [](const auto& object) { return !object; });
    }

    engine::Ref<T> _original;
    engine::Ref<engine::Node> _parent;
    std::vector<engine::Ref<T>> _active;
    std::vector<engine::Ref<T>> _idle;
};

}  // namespace core
