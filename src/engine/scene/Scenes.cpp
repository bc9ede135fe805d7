#include "engine/scene/Scenes.h"

#include "engine/base/Log.h"
#include "engine/base/Singletons.h"
#include "engine/run/Frame.h"
#include "engine/scene/Template.h"

#include <utility>

namespace engine {

namespace {

// Destroys all nodes of a scene, also those that hooks add meanwhile. There is a limit, in case a hook adds a
// new node for each destroyed one.
void Empty(Node& top) {
    std::size_t most = top.Children().size() + 1000;
    while (!top.Children().empty() && most-- > 0) Destroy(*top.Children().front());
    if (!top.Children().empty())
        Log().Error("OnDisable or OnDestroy keeps adding nodes to the scene that ends");
}

}  // namespace

SceneTree& Scenes() {
    return Singleton<SceneTree>();
}

SceneTree::SceneTree() : _top(std::make_unique<Node>("scene")), _kept(std::make_unique<Node>("kept")) {
    _top->_isLiveRoot = _kept->_isLiveRoot = true;
    Frames().Attach(
        Step::Begin,
        "scene load",
        [this] { LoadRequested(); },
        [this] { return _requested.empty() ? Forever : 0; });
}

SceneTree::~SceneTree() {
    Clear();
}

void SceneTree::Load(std::string name, std::function<void()> done) {
    _requested = std::move(name);
    _done = std::move(done);
}

void SceneTree::LoadRequested() {
    if (_requested.empty()) return;
    const std::string name = std::exchange(_requested, {});
    const auto done = std::exchange(_done, {});
    const auto scene = FindTemplate(name);  // throws if it is missing, and the old scene stays
    Empty(*_top);
    _previous = std::exchange(_name, name);
    Instantiate(*scene, _top.get());
    Loaded.Raise(name);
    if (done) done();
}

Node* SceneTree::Find(std::string_view path) const {
    for (Node* top : Tops()) {
        if (Node* found = top->Find(path)) return found;
    }
    return nullptr;
}

void SceneTree::Clear() {
    for (Node* top : Tops()) Empty(*top);
}

void KeepAcrossScenes(Node& node) {
    node.SetParent(&Scenes().Kept(), Keep::World);
}

}  // namespace engine
