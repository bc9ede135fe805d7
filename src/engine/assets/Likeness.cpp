#include "engine/assets/Likeness.h"

#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/data/Types.h"
#include "engine/scene/Clone.h"

#include <algorithm>
#include <map>
#include <memory>
#include <set>
#include <utility>

namespace engine {

namespace {

/// Collects what the fields of a component point to: nodes, components and templates, in their order.
class PointerReader final : public Visitor {
public:
    struct Pointer {
        // The node to which the field points. For a template that is its root, for an empty field none.
        const Node* To = nullptr;
        const Component* Part = nullptr;
        const engine::Template* Template = nullptr;
    };
    std::map<std::string, std::vector<Pointer>, std::less<>> ByField;

    void OnField(std::string_view name, const ValueType& type, void* field) override {
        ForEachOf(ValueKind::Reference, type, field, [&](const ValueType& value, void* place) {
            const auto& reference = value.As<ReferenceValue>();
            ByField[std::string(name)].push_back(
                {reference.TargetNode(place), reference.TargetComponent(place)});
        });
        ForEachOf(ValueKind::Asset, type, field, [&](const ValueType& value, void* place) {
            using Handle = std::shared_ptr<const engine::Template>;
            if (&value != &TypeOfValue<Handle>()) return;
            const auto* copied = static_cast<const Handle*>(place)->get();
            ByField[std::string(name)].push_back({copied ? &copied->Root() : nullptr, nullptr, copied});
        });
    }
};

const Component* FindLike(const Node& node, const Component& model) {
    const auto found = std::ranges::find_if(node.Components(), [&](const auto& component) {
        return ComponentClass::Of(*component).Type == ComponentClass::Of(model).Type;
    });
    return found == node.Components().end() ? nullptr : found->get();
}

/// Pairs of components that were compared already: one of the package's template, and one of the game's
/// template that it replaces. A component may be in several pairs.
using Compared = std::set<std::pair<const Component*, const Component*>>;
std::string LacksOf(const Template& own, const Template& model, Compared& compared);

std::string LacksOf(const Component& own, const Component& model, Compared& compared) {
    if (!compared.emplace(&own, &model).second) return {};
    PointerReader owns, models;
    VisitFields(own, owns);
    VisitFields(model, models);
    for (const auto& [field, pointers] : models.ByField) {
        const auto& there = owns.ByField[field];
        // Each entry of a list in the game's template needs a match in the package's, since code may rely on
        // the length of the list.
        for (std::size_t i = 0; i < pointers.size(); ++i) {
            if (!pointers[i].To) continue;
            const bool isThere =
                i < there.size() && there[i].To && !there[i].Template == !pointers[i].Template;
            if (!isThere) {
                return Format(
                    "{0} has no '{1}'", Types().NameOf(ComponentClass::Of(model).Type), std::string(field));
            }
            if (pointers[i].Template) {
                const std::string lacks = LacksOf(*there[i].Template, *pointers[i].Template, compared);
                if (!lacks.empty()) return Format("{0} in '{1}'", lacks, std::string(field));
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

std::string LacksOf(const Template& own, const Template& model, Compared& compared) {
    for (const auto& component : model.Root().Components()) {
        const Component* like = FindLike(own.Root(), *component);
        if (!like) return Format("no {0}", Types().NameOf(ComponentClass::Of(*component).Type));
        if (std::string lacks = LacksOf(*like, *component, compared); !lacks.empty()) return lacks;
    }
    return {};
}

}  // namespace

std::string LacksOf(const Template& own, const Template& model) {
    Compared compared;
    return LacksOf(own, model, compared);
}

}  // namespace engine
