#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Node.h"

#include <functional>
#include <string>
#include <vector>

namespace engine {

/// The live nodes: those of the current scene, and those kept across scenes.
class SceneTree {
public:
    SceneTree();
    ~SceneTree();

    /// Replaces the scene by that template at the start of the next frame. `done` runs when its nodes stand.
    void Load(std::string name, std::function<void()> done = {});
    Event<const std::string&> Loaded;
    const std::string& Current() const { return _name; }

    Node& Top() { return *_top; }
    Node& Kept() { return *_kept; }
    /// In drawing order: the scene, then what is kept.
    std::vector<Node*> Tops() const { return {_top.get(), _kept.get()}; }
    Node* Find(std::string_view path) const;
    /// Destroys all nodes: the app's end.
    void Clear();

private:
    void LoadRequested();

    std::unique_ptr<Node> _top;
    std::unique_ptr<Node> _kept;
    std::string _name;
    std::string _requested;
    std::function<void()> _done;
};

SceneTree& Scenes();

/// The node outlives scene changes from now on.
void KeepAcrossScenes(Node& node);

template <class T>
T* FindFirst() {
    for (Node* top : Scenes().Tops()) {
        if (T* found = top->Below<T>()) return found;
    }
    return nullptr;
}

}  // namespace engine
