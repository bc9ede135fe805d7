#include "engine/scene/Likeness.h"

#include "engine/base/Format.h"
#include "engine/data/Types.h"
#include "engine/scene/Clone.h"

#include <algorithm>
#include <map>
#include <set>

namespace engine {

namespace {

/// What each field of a component points to, in order. Those to nodes and to components alike.
class PointerReader final : public Visitor {
public:
    struct Pointer {
        const Node* To = nullptr;  // none: it points nowhere
        const Component* Part = nullptr;
    };
    std::map<std::string, std::vector<Pointer>, std::less<>> ByField;

    void OnField(std::string_view name, const ValueType& type, void* field) override {
        ForEachReference(type, field, [&](const ReferenceValue& reference, void* place) {
            ByField[std::string(name)].push_back(
                {reference.TargetNode(place), reference.TargetComponent(place)});
        });
    }
};

const Component* FindLike(const Node& node, const Component& model) {
    const auto found = std::ranges::find_if(node.Components(), [&](const auto& component) {
        return ComponentClass::Of(*component).Type == ComponentClass::Of(model).Type;
    });
    return found == node.Components().end() ? nullptr : found->get();
}

std::string LacksOf(const Component& own, const Component& model, std::set<const Component*>& compared) {
    if (!compared.insert(&model).second) return {};
    PointerReader owns, models;
    VisitFields(own, owns);
    VisitFields(model, models);
    for (const auto& [field, pointers] : models.ByField) {
        const auto& there = owns.ByField[field];
        // A shorter list lacks something, too: code may count on its length.
        for (std::size_t i = 0; i < pointers.size(); ++i) {
            if (!pointers[i].To) continue;
            if (i >= there.size() || !there[i].To) {
                return Format(
                    "{0} has no '{1}'", Types().NameOf(ComponentClass::Of(model).Type), std::string(field));
            }
            const Component *part = there[i].Part, *like = pointers[i].Part;
            const bool isSameKind =
                part && like && ComponentClass::Of(*part).Type == ComponentClass::Of(*like).Type;
            if (!isSameKind) continue;
            if (std::string lacks = LacksOf(*part, *like, compared); !lacks.empty()) return lacks;
        }
    }
    return {};
}

}  // namespace

std::string LacksOf(const Template& own, const Template& model) {
    std::set<const Component*> compared;
    for (const auto& component : model.Root().Components()) {
        const Component* like = FindLike(own.Root(), *component);
        if (!like) return Format("no {0}", Types().NameOf(ComponentClass::Of(*component).Type));
        if (std::string lacks = LacksOf(*like, *component, compared); !lacks.empty()) return lacks;
    }
    return {};
}

}  // namespace engine
