#pragma once

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// What a node keeps when its parent changes: its local position or its place on the screen.
enum class Keep { Local, World };

/// A component that computes the position of its node, as the layout's rectangle does.
class Placement {
public:
    virtual Vec2 PlacedAt() const = 0;
    virtual void PlaceAt(Vec2 position) = 0;

protected:
    ~Placement() = default;
};

/// The component as a T, or none if it isn't one. T may be an interface.
template <class T>
T* CastTo(Component& component) {
    if constexpr (std::is_final_v<T> && std::is_base_of_v<Component, T>) {
        // No class derives from T, so comparing classes is enough. `dynamic_cast` takes ten times longer.
        return &ComponentClass::Of(component) == &ClassOf<T>() ? static_cast<T*>(&component) : nullptr;
    } else {
        return dynamic_cast<T*>(&component);
    }
}

/// An object of a scene. It has a name, a place, components and children, and owns both. All others point to
/// it by `Ref`.
class Node final : public Tracked {
public:
    explicit Node(std::string name = {});
    ~Node() override;

    std::string Name;
    float Rotation = 0;  // degrees, counter-clockwise; not reduced to 0..360
    Vec2 Scale{1, 1};
    Vec2 Position() const;
    void SetPosition(Vec2 position);

    // ---- Tree
    Node* Parent() const { return _parent; }
    const std::vector<std::unique_ptr<Node>>& Children() const { return _children; }
    Node& Add(std::string name);
    /// Adds a tree that was made elsewhere. If this node is active in the tree, the hooks of the new nodes
    /// run inside the call.
    Node& Adopt(std::unique_ptr<Node> child);
    void SetParent(Node* parent, Keep keep = Keep::Local);  // without a parent, the top of the current scene
    int Index() const;
    void SetIndex(int index);
    void SetFirst() { SetIndex(0); }
    void SetLast();
    /// Finds a node by a path such as "row/stay", also with `.` and `..`. Takes the first child of each name.
    /// None if there is no such node.
    Node* Find(std::string_view path) const;
    std::string Path() const;  // such as "menu/play", for logs

    // ---- Switches
    bool Active() const { return _isActive; }
    void SetActive(bool isActive);
    bool ActiveInTree() const;
    bool IsAwake() const override { return ActiveInTree(); }

    // ---- Components; T may be an interface
    template <class T>
    T& Add() {
        return static_cast<T&>(AddComponent(ClassOf<T>()));
    }
    template <class T>
    T* Get() const {
        for (const auto& component : _components) {
            if (T* found = CastTo<T>(*component)) return found;
        }
        return nullptr;
    }
    template <class T>
    T& GetOrAdd() {
        T* found = Get<T>();
        return found ? *found : Add<T>();
    }
    template <class T>
    std::vector<T*> All() const {
        std::vector<T*> all;
        CollectOwn(all);
        return all;
    }
    /// The nearest component T, on this node or above it.
    template <class T>
    T* InParents() const {
        for (const Node* node = this; node; node = node->_parent) {
            if (T* found = node->Get<T>()) return found;
        }
        return nullptr;
    }
    /// The first component T below this node, also on inactive nodes.
    template <class T>
    T* Below() const {
        for (const auto& child : _children) {
            if (T* found = child->Get<T>()) return found;
            if (T* found = child->Below<T>()) return found;
        }
        return nullptr;
    }
    template <class T>
    std::vector<T*> AllBelow() const {
        std::vector<T*> all;
        for (const auto& child : _children) child->CollectTree(all);
        return all;
    }
    const std::vector<std::unique_ptr<Component>>& Components() const { return _components; }
    Component& AddComponent(const ComponentClass& type);

    // ---- Places
    Matrix LocalMatrix() const { return Matrix::Make(Position(), Rotation, Scale); }
    Matrix WorldMatrix() const;
    Vec2 WorldPosition() const;
    void SetWorldPosition(Vec2 position);
    Vec2 ToWorld(Vec2 local) const { return WorldMatrix() * local; }
    Vec2 ToLocal(Vec2 world) const { return WorldMatrix().Inverse() * world; }

private:
    friend class SceneTree;
    friend class HookRunner;
    friend void Destroy(Node& node);
    friend void Destroy(Component& component);

    template <class T>
    void CollectOwn(std::vector<T*>& all) const {
        for (const auto& component : _components) {
            if (T* found = CastTo<T>(*component)) all.push_back(found);
        }
    }
    template <class T>
    void CollectTree(std::vector<T*>& all) const {
        CollectOwn(all);
        for (const auto& child : _children) child->CollectTree(all);
    }
    /// Takes the node from its parent. Returns none if the node is already being destroyed.
    std::unique_ptr<Node> Detach();
    void End();  // empties all handles to this node and to those below

    Node* _parent = nullptr;
    Placement* _placement = nullptr;
    Vec2 _position;
    bool _isActive = true;
    bool _isEnding = false;
    bool _isLiveRoot = false;  // true for a top of the scene, but not for that of a template
    std::vector<std::unique_ptr<Node>> _children;
    std::vector<std::unique_ptr<Component>> _components;
};

/// Destroys a node and all below it at once. Plain references to them stay readable until the end of the
/// frame.
void Destroy(Node& node);
void Destroy(Component& component);

template <class T>
T* Component::Get() const {
    return _node->Get<T>();
}

// ---- References as fields --------------------------------------------------------------------------

template <class T>
class ReferenceTo final : public ReferenceValue {
public:
    constexpr ReferenceTo() : ReferenceValue(ValueKind::Reference) {}
    void Copy(void* to, const void* from) const override { Get(to) = *static_cast<const Ref<T>*>(from); }
    bool PointTo(void* field, Node& node) const override {
        if constexpr (std::is_same_v<T, Node>) {
            Get(field) = node;
        } else {
            T* found = node.Get<T>();
            if (!found) return false;
            Get(field) = *found;
        }
        return true;
    }
    bool PointTo(void* field, Component& component) const override {
        if constexpr (!std::is_same_v<T, Node>) {
            if (T* target = CastTo<T>(component)) {
                Get(field) = *target;
                return true;
            }
        }
        return false;
    }
    void Clear(void* field) const override { Get(field) = {}; }
    Node* TargetNode(const void* field) const override {
        if constexpr (std::is_same_v<T, Node>) {
            return static_cast<const Ref<T>*>(field)->Get();
        } else {
            const Component* component = TargetComponent(field);
            return component ? &component->GetNode() : nullptr;
        }
    }
    Component* TargetComponent(const void* field) const override {
        if constexpr (std::is_same_v<T, Node>) {
            return nullptr;
        } else {
            return dynamic_cast<Component*>(static_cast<const Ref<T>*>(field)->Get());
        }
    }

private:
    static Ref<T>& Get(void* field) { return *static_cast<Ref<T>*>(field); }
};

template <class T>
struct ValueTypeOf<Ref<T>> {
    static const ValueType& Get() { return OnlyOne<ReferenceTo<T>>(); }
};

}  // namespace engine
