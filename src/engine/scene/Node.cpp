#include "engine/scene/Node.h"

#include "engine/base/Singletons.h"
#include "engine/data/ValueText.h"
#include "engine/run/Frame.h"
#include "engine/scene/Hooks.h"
#include "engine/scene/Scenes.h"

#include <algorithm>
#include <stdexcept>

namespace engine {

// ---- Component ---------------------------------------------------------------------------------------

Component::~Component() = default;

bool Component::IsAwake() const {
    return _node && _node->ActiveInTree();
}
double Component::RestsFor() const {
    return _class->Has(Hook::Frame) ? 0 : Forever;
}

bool Component::Effective() const {
    return _isOn && IsAwake();
}

void Component::SetEnabled(bool isOn) {
    if (_isOn == isOn) return;
    _isOn = isOn;
    if (_node && _isCreated) Hooks().Refresh(*this);
}

std::unique_ptr<Component> ComponentClass::MakeOne() const {
    auto component = Make();
    if (!component) throw std::logic_error("this component class is only a base for others");
    component->_class = this;
    return component;
}

// ---- Tree --------------------------------------------------------------------------------------------

Node::Node(std::string name) : Name(std::move(name)) {}
Node::~Node() = default;

Node& Node::Add(std::string name) {
    Node& child = *_children.emplace_back(std::make_unique<Node>(std::move(name)));
    child._parent = this;
    return child;
}

Node& Node::Adopt(std::unique_ptr<Node> child) {
    Node& adopted = *_children.emplace_back(std::move(child));
    adopted._parent = this;
    if (adopted.ActiveInTree()) Hooks().Refresh(adopted);
    return adopted;
}

std::unique_ptr<Node> Node::Detach() {
    auto& siblings = _parent->_children;
    const auto at = std::ranges::find_if(siblings, [this](auto& n) { return n.get() == this; });
    if (at == siblings.end()) return nullptr;
    std::unique_ptr<Node> self = std::move(*at);
    siblings.erase(at);
    return self;
}

void Node::SetParent(Node* parent, Keep keep) {
    Node& target = parent ? *parent : Scenes().Top();
    if (_parent == &target) return;
    if (!_parent) throw std::logic_error("a scene's top and a template have no parent");
    for (const Node* above = &target; above; above = above->_parent) {
        if (above == this) throw std::logic_error("a node can't be its own parent");
    }
    const Matrix world = keep == Keep::World ? WorldMatrix() : Matrix();
    const bool wasAwake = ActiveInTree();
    auto self = Detach();
    if (!self) return;
    target._children.push_back(std::move(self));
    _parent = &target;
    if (keep == Keep::World) {
        const Matrix local = target.WorldMatrix().Inverse() * world;
        Rotation = std::atan2(local.YX, local.XX) * 180 / Pi;
        Scale = {std::hypot(local.XX, local.YX),
            std::hypot(local.XY, local.YY) * (local.Determinant() < 0 ? -1.0f : 1.0f)};
        SetPosition({local.X, local.Y});
    }
    if (wasAwake != ActiveInTree()) Hooks().Refresh(*this);
}

int Node::Index() const {
    if (!_parent) return 0;
    const auto& siblings = _parent->_children;
    const auto at = std::ranges::find_if(siblings, [this](auto& n) { return n.get() == this; });
    return static_cast<int>(at - siblings.begin());
}

void Node::SetIndex(int index) {
    if (!_parent) return;
    const int last = static_cast<int>(_parent->_children.size()) - 1;
    const int target = std::clamp(index, 0, last);
    if (target == Index()) return;
    auto self = Detach();
    if (!self) return;
    _parent->_children.insert(_parent->_children.begin() + target, std::move(self));
}

void Node::SetLast() {
    if (_parent) SetIndex(static_cast<int>(_parent->_children.size()) - 1);
}

Node* Node::Find(std::string_view path) const {
    const Node* node = this;
    while (node && !path.empty()) {
        const std::string_view name = TakeUntil('/', path);
        if (name == "." || name.empty()) continue;
        if (name == "..") {
            node = node->_parent;
            continue;
        }
        const auto& children = node->_children;
        const auto at = std::ranges::find_if(children, [&](auto& c) { return c->Name == name; });
        node = at == children.end() ? nullptr : at->get();
    }
    return const_cast<Node*>(node);
}

std::string Node::Path() const {
    if (!_parent || _isLiveRoot) return Name;
    return _parent->_isLiveRoot ? Name : _parent->Path() + "/" + Name;
}

// ---- Switches ------------------------------------------------------------------------------------------

void Node::SetActive(bool isActive) {
    if (_isActive == isActive) return;
    _isActive = isActive;
    if (!_parent || _parent->ActiveInTree()) Hooks().Refresh(*this);
}

bool Node::ActiveInTree() const {
    for (const Node* node = this; node; node = node->_parent) {
        if (!node->_isActive || node->_isEnding) return false;
        if (node->_isLiveRoot) return true;
    }
    return false;
}

Component& Node::AddComponent(const ComponentClass& type) {
    for (const ComponentClass* need : type.Needs) {
        const bool isThere = std::ranges::any_of(
            _components, [&](auto& component) { return ComponentClass::Of(*component).Type == need->Type; });
        if (!isThere) AddComponent(*need);
    }
    Component& component = *_components.emplace_back(type.MakeOne());
    component._node = this;
    if (auto* placement = dynamic_cast<Placement*>(&component)) _placement = placement;
    component._serial = Hooks().NextSerial();
    if (ActiveInTree()) Hooks().Refresh(component);
    return component;
}

// ---- Places --------------------------------------------------------------------------------------------

Vec2 Node::Position() const {
    return _placement ? _placement->PlacedAt() : _position;
}

void Node::SetPosition(Vec2 position) {
    _position = position;
    if (_placement) _placement->PlaceAt(position);
}

Matrix Node::WorldMatrix() const {
    return _parent ? _parent->WorldMatrix() * LocalMatrix() : LocalMatrix();
}

Vec2 Node::WorldPosition() const {
    const Matrix world = WorldMatrix();
    return {world.X, world.Y};
}

void Node::SetWorldPosition(Vec2 position) {
    SetPosition(_parent ? _parent->WorldMatrix().Inverse() * position : position);
}

// ---- Ends ----------------------------------------------------------------------------------------------

void Node::End() {
    for (const auto& component : _components) component->EndLife();
    for (const auto& child : _children) child->End();
    EndLife();
}

void Destroy(Node& node) {
    if (!node.GetLife()->Lasts()) return;
    if (!node._parent) throw std::logic_error("a scene's top and a template can't be destroyed");
    // The node keeps its `Parent()`, so that its hooks can still look upwards.
    auto self = node.Detach();
    if (!self) return;      // `OnDisable` or `OnDestroy` of this node has called `Destroy` again
    node._isEnding = true;  // anything added to it from now on stays inactive
    Hooks().End(node);
    node.End();
    Hooks().Bury(std::move(self));
}

void Destroy(Component& component) {
    if (!component.GetLife()->Lasts()) return;
    Node& node = component.GetNode();
    const auto at = std::ranges::find_if(node._components, [&](auto& c) { return c.get() == &component; });
    if (at == node._components.end()) return;
    auto self = std::move(*at);
    node._components.erase(at);
    if (dynamic_cast<Placement*>(&component) == node._placement && node._placement) {
        node._position = node._placement->PlacedAt();
        node._placement = nullptr;
    }
    Hooks().End(component);
    component.EndLife();
    Hooks().Bury(std::move(self));
}

}  // namespace engine
