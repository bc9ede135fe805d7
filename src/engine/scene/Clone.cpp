#include "engine/scene/Clone.h"

#include "engine/scene/Scenes.h"

#include <unordered_map>

namespace engine {

namespace {

struct Field {
    const ValueType* Type;
    void* Place;
};

class FieldCollector final : public Visitor {
public:
    std::vector<Field> Fields;
    void OnField(std::string_view, const ValueType& type, void* field) override {
        Fields.push_back({&type, field});
    }
};

class KindFinder final : public Visitor {
public:
    KindFinder(ValueKind kind, const std::function<void(const ValueType&, void*)>& function)
        : _kind(kind), _function(function) {}
    void OnField(std::string_view, const ValueType& type, void* field) override {
        ForEachOf(_kind, type, field, _function);
    }

private:
    const ValueKind _kind;
    const std::function<void(const ValueType&, void*)>& _function;
};

struct Copier {
    std::unordered_map<const Tracked*, Tracked*> Copies;
    std::vector<std::pair<const ReferenceValue*, void*>> References;

    std::unique_ptr<Node> Copy(const Node& original) {
        auto copy = std::make_unique<Node>(original.Name);
        copy->SetPosition(original.Position());
        copy->Rotation = original.Rotation;
        copy->Scale = original.Scale;
        copy->SetActive(original.Active());
        Copies[&original] = copy.get();
        for (const auto& component : original.Components()) {
            // A component that needs another one comes after it in the original's list. So `AddComponent`
            // finds the needed one in the copy, and doesn't add it twice.
            Component& copied = copy->AddComponent(ComponentClass::Of(*component));
            copied.SetEnabled(component->Enabled());
            CopyFields(*component, copied);
            Copies[component.get()] = &copied;
        }
        for (const auto& child : original.Children()) copy->Adopt(Copy(*child));
        return copy;
    }

    void CopyFields(const Component& from, Component& to) {
        FieldCollector source, target;
        VisitFields(from, source);
        VisitFields(to, target);
        for (std::size_t i = 0; i < source.Fields.size(); ++i) {
            const ValueType& type = *source.Fields[i].Type;
            type.Copy(target.Fields[i].Place, source.Fields[i].Place);
            ForEachOf(ValueKind::Reference,
                type,
                target.Fields[i].Place,
                [this](const ValueType& reference, void* field) {
                    References.emplace_back(&reference.As<ReferenceValue>(), field);
                });
        }
    }

    void Repoint() {
        for (const auto& [type, field] : References) {
            Component* component = type->TargetComponent(field);
            Node* node = type->TargetNode(field);
            const Tracked* target = component ? static_cast<const Tracked*>(component) : node;
            const auto copy = Copies.find(target);
            // A field that points to nothing, or out of the copied tree, stays as it is.
            if (copy == Copies.end()) continue;
            if (component) {
                type->PointTo(field, static_cast<Component&>(*copy->second));
            } else {
                type->PointTo(field, static_cast<Node&>(*copy->second));
            }
        }
        for (const auto& [original, copy] : Copies) {
            if (auto* component = dynamic_cast<Component*>(copy)) component->OnFields();
        }
    }
};

}  // namespace

void VisitFields(const Component& component, Visitor& visit) {
    // `Visit` takes only writable components, even if the visitor just reads the fields.
    ComponentClass::Of(component).Visit(const_cast<Component&>(component), visit);
}

void ForEachOf(ValueKind kind,
    const ValueType& type,
    void* field,
    const std::function<void(const ValueType&, void*)>& function) {
    if (type.Kind == kind) return function(type, field);
    switch (type.Kind) {
    case ValueKind::List: {
        const auto& list = type.As<ListValue>();
        const ValueKind item = list.Item().Kind;
        if (item != kind && item != ValueKind::Record && item != ValueKind::Optional) break;
        for (std::size_t i = 0; i < list.Size(field); ++i)
            ForEachOf(kind, list.Item(), list.At(field, i), function);
        break;
    }
    case ValueKind::Map:
        for (const auto& [key, value] : type.As<MapValue>().Items(field)) {
            ForEachOf(kind, type.As<MapValue>().Item(), value, function);
        }
        break;
    case ValueKind::Optional:
        if (void* value = type.As<OptionalValue>().Get(field)) {
            ForEachOf(kind, type.As<OptionalValue>().Item(), value, function);
        }
        break;
    case ValueKind::Record: {
        KindFinder finder(kind, function);
        type.As<RecordValue>().Visit(field, finder);
        break;
    }
    default:
        break;
    }
}

std::unique_ptr<Node> CopyTree(const Node& original) {
    Copier copier;
    auto copy = copier.Copy(original);
    copier.Repoint();
    return copy;
}

Node& Clone(const Node& original, Node* parent) {
    return (parent ? *parent : Scenes().Top()).Adopt(CopyTree(original));
}

}  // namespace engine
