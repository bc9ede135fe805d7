#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Node.h"

#include <functional>
#include <string>
#include <vector>

namespace engine {

/// All nodes that run and are drawn: those of the current scene, and those kept across scenes.
class SceneTree {
public:
    SceneTree();
    ~SceneTree();

    /// Replaces the scene by this template at the start of the next frame, then calls `done`.
    void Load(std::string name, std::function<void()> done = {});
    /// Whether another scene was requested. Until it is there, the player sees the last picture, because much
    /// of the old scene may be gone already.
    bool IsChanging() const { return !_requested.empty(); }
    Event<const std::string&> Loaded;
    const std::string& Current() const { return _name; }
    const std::string& Previous() const { return _previous; }

    Node& Top() { return *_top; }
    Node& Kept() { return *_kept; }
    /// The top node of the current scene, and the top of the nodes that are kept across scenes, in the order
    /// of drawing.
    std::vector<Node*> Tops() const { return {_top.get(), _kept.get()}; }
    Node* Find(std::string_view path) const;
    /// Destroys all nodes, when the app ends.
    void Clear();

private:
    void LoadRequested();

    std::unique_ptr<Node> _top;
    std::unique_ptr<Node> _kept;
    std::string _name;
    std::string _previous;
    std::string _requested;
    std::function<void()> _done;
};

SceneTree& Scenes();

/// Keeps a node when the scene changes.
void KeepAcrossScenes(Node& node);

template <class T>
T* FindFirst() {
    for (Node* top : Scenes().Tops()) {
        if (T* found = top->Below<T>()) return found;
    }
    return nullptr;
}

}  // namespace engine
