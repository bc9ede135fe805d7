#include "engine/scene/Template.h"

#include "engine/base/DidYouMean.h"
#include "engine/base/Format.h"
#include "engine/base/Singletons.h"
#include "engine/data/Types.h"
#include "engine/data/ValueText.h"
#include "engine/data/XmlReader.h"
#include "engine/scene/Clone.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/TemplateDefaults.h"

#include <algorithm>
#include <set>
#include <unordered_map>

namespace engine {

namespace {

constexpr int DeepestNode = 32;
constexpr std::size_t MaxWeight = 5'000;
// So many letters in a package's files weigh as much as a node: each copy has all long names and lists.
constexpr std::size_t LettersPerNode = 10;

struct FinderState {
    TemplateFinder Finder;
};

struct DefaultsState {
    std::vector<TemplateDefault> All;
};

struct WeightsState {
    std::unordered_map<std::type_index, TemplateWeight> All;
};

std::size_t WeightOf(const Component& component) {
    const auto& all = Singleton<WeightsState>().All;
    const auto found = all.find(ComponentClass::Of(component).Type);
    return found == all.end() ? 1 : std::max<std::size_t>(1, found->second(component));
}

std::size_t WeightOf(const Node& node) {
    std::size_t weight = 1;
    for (const auto& component : node.Components()) weight += WeightOf(*component);
    for (const auto& child : node.Children()) weight += WeightOf(*child);
    return weight;
}

/// All nodes of a tree by name. A name that several nodes have leads to none of them.
using NamedNodes = std::unordered_map<std::string_view, Node*>;
void AddNamed(Node& node, NamedNodes& all) {
    const auto [place, isFirst] = all.emplace(node.Name, &node);
    if (!isFirst) place->second = nullptr;
    for (const auto& child : node.Children()) AddNamed(*child, all);
}

class TemplateReader final : public XmlFieldReader {
public:
    TemplateReader(std::string_view file, const AssetScope* scope, std::size_t textSize)
        : XmlFieldReader(file, scope), TextSize(textSize), _scope(scope) {}

    std::size_t TextSize;  // with the texts of all templates that this one copies

    std::unique_ptr<Node> Read(const XmlElement& element) {
        if (element.Name != "Node")
            Fail(element.Line, Format("<{0}> where <Node> is expected", element.Name));
        auto root = NewNode(element);
        Fill(*root, element, 0);
        Resolve(*root);
        return root;
    }

protected:
    bool IsOwn(const XmlElement&, std::string_view name) const override { return name == "enabled"; }
    void OnReference(const ReferenceValue& type, void* field, std::string_view path, int line) override {
        _references.push_back({&type, field, std::string(path), line, _component});
    }

private:
    struct Reference {
        const ReferenceValue* Type;
        void* Field;
        std::string Path;
        int Line;
        Component* Owner;
    };

    std::unique_ptr<Node> NewNode(const XmlElement& element) {
        const std::string* from = element.Attribute("from");
        std::unique_ptr<Node> node;
        if (from) {
            try {
                const auto original = FindTemplate(*from, _scope);
                TextSize += original->TextSize;
                node = CopyTree(original->Root());
            } catch (const std::exception& error) {
                Fail(element.Line, error.what());
            }
        } else {
            node = std::make_unique<Node>();
        }
        Add(WeightOf(*node), element);
        return node;
    }

    void Add(std::size_t weight, const XmlElement& element) {
        _weight += weight;
        if (_weight + TextSize / LettersPerNode > MaxWeight)
            Fail(element.Line, "more than 5,000 nodes and components, or as heavy as so many");
    }

    void Fill(Node& node, const XmlElement& element, int depth) {
        if (depth > DeepestNode) Fail(element.Line, "nested more than 32 levels deep");
        // The node's components and children that an element of the file has described already.
        std::set<const Tracked*> claimed;
        Told told;
        for (const auto& component : node.Components()) told.Inherited.insert(component.get());
        Vec2 position = node.Position();
        const auto read = [&]<class T>(const std::string& text, T& to) {
            const ValueType& type = TypeOfValue<T>();
            if (!ValueFromText(type, &to, text)) Fail(element.Line, FaultOfText(type, text));
        };
        for (const auto& [name, value] : element.Attributes) {
            if (name == "name") {
                node.Name = value;
            } else if (name == "active") {
                bool isActive = true;
                read(value, isActive);
                node.SetActive(isActive);
            } else if (name == "position") {
                read(value, position);
            } else if (name == "rotation") {
                read(value, node.Rotation);
            } else if (name == "scale") {
                read(value, node.Scale);
            } else if (name != "from") {
                Fail(element.Line, Format("<Node> has no attribute '{0}'", name));
            }
        }
        node.SetPosition(position);
        for (const XmlElement& child : element.Children) {
            if (child.Name == "Node") {
                FillChild(node, child, claimed, depth);
            } else {
                told.Elements[&FillComponent(node, child, claimed)] = &child;
            }
        }
        for (const TemplateDefault& fill : Singleton<DefaultsState>().All) fill(node, told);
    }

    void FillChild(Node& node, const XmlElement& element, std::set<const Tracked*>& claimed, int depth) {
        const std::string* name = element.Attribute("name");
        const auto& children = node.Children();
        const auto inherited = std::ranges::find_if(children,
            [&](auto& child) { return name && child->Name == *name && !claimed.contains(child.get()); });
        Node* child = nullptr;
        if (inherited != children.end() && !element.Attribute("from")) {
            child = inherited->get();
        } else {
            child = &node.Adopt(NewNode(element));
        }
        claimed.insert(child);
        Fill(*child, element, depth + 1);
    }

    Component& FillComponent(Node& node, const XmlElement& element, std::set<const Tracked*>& claimed) {
        const TypeInfo* type = Types().Find(element.Name);
        if (!type || !type->Class) {
            const std::string similar = DidYouMean(element.Name, Types().ComponentNames());
            Fail(element.Line,
                Format("unknown component <{0}>{1}",
                    element.Name,
                    similar.empty() ? "; no RegisterTypes.cpp adds it" : similar));
        }
        const auto& components = node.Components();
        const auto inherited = std::ranges::find_if(components, [&](auto& component) {
            return ComponentClass::Of(*component).Type == type->Type && !claimed.contains(component.get());
        });
        if (inherited == components.end() && _scope && !type->IsForPackages)
            Fail(element.Line, Format("a package may not bring <{0}>", element.Name));
        Component& component = inherited == components.end() ? node.AddComponent(*type->Class) : **inherited;
        claimed.insert(&component);
        if (const std::string* enabled = element.Attribute("enabled")) {
            bool isOn = true;
            if (!ValueFromText(TypeOfValue<bool>(), &isOn, *enabled))
                Fail(element.Line, "enabled is true or false");
            component.SetEnabled(isOn);
        }
        _component = &component;
        XmlFieldReader::Read(element, [&](Visitor& visit) { VisitFields(component, visit); });
        Add(WeightOf(component), element);
        component.OnFields();
        return component;
    }

    void Resolve(Node& root) {
        NamedNodes named;
        for (const Reference& reference : _references) {
            const auto& [type, field, path, line, owner] = reference;
            if (path.empty()) {
                type->Clear(field);
                continue;
            }
            Node* target = owner->GetNode().Find(path);
            if (!target && path.find('/') == std::string::npos) {
                if (named.empty()) AddNamed(root, named);
                const auto found = named.find(path);
                if (found != named.end() && !found->second)
                    Fail(line, Format("<{0}> several nodes '{1}'", NameOf(*owner), path));
                if (found != named.end()) target = found->second;
            }
            if (!target) Fail(line, Format("<{0}> no node '{1}'", NameOf(*owner), path));
            if (!type->PointTo(field, *target)) {
                Fail(line, Format("<{0}> node '{1}' has no component that fits", NameOf(*owner), path));
            }
        }
    }
    static std::string NameOf(const Component& component) {
        return Types().NameOf(ComponentClass::Of(component).Type);
    }

    const AssetScope* _scope;
    Component* _component = nullptr;
    std::size_t _weight = 0;
    std::vector<Reference> _references;
};

}  // namespace

bool Told::Says(const Component& component, std::string_view field) const {
    const auto found = Elements.find(&component);
    if (found == Elements.end()) return false;
    const XmlElement& element = *found->second;
    const auto isField = [field](const XmlElement& child) { return child.Name == field; };
    return element.Attribute(field) || std::ranges::any_of(element.Children, isField);
}

void AddTemplateDefault(TemplateDefault fill) {
    Singleton<DefaultsState>().All.push_back(std::move(fill));
}

void AddTemplateWeight(std::type_index type, TemplateWeight weight) {
    Singleton<WeightsState>().All[type] = std::move(weight);
}

Node& Instantiate(const Template& original, Node* parent) {
    return Clone(original.Root(), parent);
}

void SetTemplateFinder(TemplateFinder finder) {
    Singleton<FinderState>().Finder = std::move(finder);
}

std::shared_ptr<const Template> FindTemplate(std::string_view name, const AssetScope* scope) {
    const TemplateFinder& find = Singleton<FinderState>().Finder;
    if (!find) throw std::logic_error("nobody finds templates");
    return find(name, scope);
}

Result<std::shared_ptr<const Template>> ReadTemplate(
    std::string_view text, std::string_view name, const AssetScope* scope) {
    const std::string file = std::string(name) + ".xml";
    const auto root = ParseXml(text, file);
    if (!root) return Fail(root.Fault());
    try {
        TemplateReader reader(file, scope, scope ? text.size() : 0);
        auto node = reader.Read(*root);
        return std::make_shared<const Template>(std::string(name), std::move(node), reader.TextSize);
    } catch (const std::exception& error) {
        return Fail(error.what());
    }
}

}  // namespace engine
