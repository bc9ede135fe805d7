#include "engine/layout/LayoutPass.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Singletons.h"
#include "engine/data/Types.h"
#include "engine/data/ValueText.h"
#include "engine/layout/CanvasScaler.h"
#include "engine/layout/Fitters.h"
#include "engine/layout/Grid.h"
#include "engine/layout/LayoutElement.h"
#include "engine/layout/RowColumn.h"
#include "engine/run/Frame.h"
#include "engine/scene/Hooks.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/TemplateDefaults.h"

#include <algorithm>
#include <stdexcept>

namespace engine {

namespace {

constexpr int MostRounds = 8;

/// Chooses one of the values that several components of a node ask for: first by priority, then that of a
/// `LayoutElement`, then the largest one.
struct Decided {
    float Value = 0;
    int Priority = 0;
    bool IsElement = false;
    bool IsSet = false;

    void Take(float value, int priority, bool isElement) {
        if (value < 0) return;
        const bool isStronger = priority != Priority     ? priority > Priority
                                : isElement != IsElement ? isElement
                                                         : value > Value;
        if (IsSet && !isStronger) return;
        *this = {value, priority, isElement, true};
    }
};

bool IsWithin(const Node& node, const Node* top) {
    for (const Node* above = &node; above; above = above->Parent()) {
        if (above == top) return true;
    }
    return false;
}

}  // namespace

// ---- The components of a node that matter here ----------------------------------------------------------

const LayoutPass::Role& LayoutPass::RoleOf(const Component& component) {
    const auto [at, isNew] = _roles.try_emplace(&ComponentClass::Of(component));
    if (isNew) {
        at->second = {dynamic_cast<const Rect*>(&component) != nullptr,
            dynamic_cast<const LayoutGroup*>(&component) != nullptr,
            dynamic_cast<const LayoutFitter*>(&component) != nullptr,
            dynamic_cast<const LayoutElement*>(&component) != nullptr,
            dynamic_cast<const LayoutSource*>(&component) != nullptr};
    }
    return at->second;
}

LayoutPass::Item LayoutPass::Look(Node& node) {
    Item item;
    item.Node = &node;
    item.FirstSource = _sources.size();
    for (const auto& owned : node.Components()) {
        Component& component = *owned;
        const Role& role = RoleOf(component);
        if (!role.Matters()) continue;
        if (role.IsRect) item.Rect = static_cast<Rect*>(&component);
        if (!component.Enabled()) continue;
        if (role.IsFitter) item.Fitter = static_cast<LayoutFitter*>(&component);
        if (role.IsGroup) {
            item.Group = static_cast<LayoutGroup*>(&component);
            _sources.push_back({item.Group, false});
        } else if (role.IsElement) {
            auto& element = static_cast<LayoutElement&>(component);
            item.IsIgnored |= element.Ignore;
            _sources.push_back({&element, true});
        } else if (role.IsSource) {
            _sources.push_back({dynamic_cast<LayoutSource*>(&component), false});
        }
    }
    item.SourceCount = _sources.size() - item.FirstSource;
    return item;
}

LayoutWishes LayoutPass::Combined(std::size_t first, std::size_t count, Axis axis) const {
    Decided min, preferred, flexible;
    for (std::size_t i = first; i < first + count; ++i) {
        // The source is copied, because `Wishes` may measure other nodes, which changes the list `_sources`.
        const Source source = _sources[i];
        LayoutWishes wishes;
        Guarded("layout", [&] { wishes = source.Asked->Wishes(axis); });
        const int priority = source.Asked->LayoutPriority();
        min.Take(wishes.Min, priority, source.IsElement);
        preferred.Take(wishes.Preferred, priority, source.IsElement);
        flexible.Take(wishes.Flexible, priority, source.IsElement);
    }
    return {min.Value, std::max(min.Value, preferred.Value), flexible.Value};
}

LayoutWishes LayoutPass::WishesOf(Rect& rect, Axis axis) {
    const std::size_t first = _sources.size();
    const Item item = Look(rect.GetNode());
    const LayoutWishes wishes = Combined(first, item.SourceCount, axis);
    _sources.resize(first);
    return wishes;
}

// ---- Trees of groups ------------------------------------------------------------------------------------

std::span<const LayoutChild> LayoutPass::ChildrenOf(const Item& item) const {
    return std::span(_children).subspan(item.FirstChild, item.ChildCount);
}

void LayoutPass::Visit(Node& node) {
    if (!node.Active()) return;
    const std::size_t firstSource = _sources.size();
    const Item item = Look(node);
    if (item.Rect && (item.Group || item.Fitter)) {
        LayOutTree(item);
    } else {
        for (const auto& child : node.Children()) Visit(*child);
    }
    _sources.resize(firstSource);
}

void LayoutPass::LayOutTree(const Item& top) {
    const std::size_t first = _items.size();
    std::vector<Node*> apart;  // nodes that no group of this tree places
    _items.push_back(top);
    for (std::size_t i = first; i < _items.size(); ++i) {
        _items[i].FirstChild = _items.size();
        const bool isGroup = _items[i].Group != nullptr;
        for (const auto& child : _items[i].Node->Children()) {
            if (!child->Active()) continue;
            if (isGroup) {
                const Item item = Look(*child);
                if (item.Rect && !item.IsIgnored) {
                    _items.push_back(item);
                    continue;
                }
                _sources.resize(item.FirstSource);
            }
            apart.push_back(child.get());
        }
        _items[i].ChildCount = _items.size() - _items[i].FirstChild;
    }
    _children.resize(_items.size());
    for (std::size_t i = first; i < _items.size(); ++i) _children[i].Rect = _items[i].Rect;

    for (int round = 0; round < 2; ++round) {
        LayOutAxis(first, Axis::Horizontal);
        LayOutAxis(first, Axis::Vertical);
        const bool holds = std::all_of(_items.begin() + static_cast<std::ptrdiff_t>(first),
            _items.end(),
            [](const Item& item) { return !item.Fitter || item.Fitter->Holds(); });
        if (holds) break;
    }

    _items.resize(first);
    _children.resize(first);
    for (Node* node : apart) Visit(*node);
}

void LayoutPass::LayOutAxis(std::size_t first, Axis axis) {
    const auto index = static_cast<std::size_t>(axis);
    for (std::size_t i = _items.size(); i-- > first;) {
        const Item& item = _items[i];
        if (item.Group) {
            Guarded("layout",
                [&] { item.Group->_measured[index] = item.Group->Measure(axis, ChildrenOf(item)); });
        }
        const LayoutWishes wishes = Combined(item.FirstSource, item.SourceCount, axis);
        _children[i].Wishes[index] = wishes;
        // The fitter sets the size of the rectangle here, and not later, because a group around it may keep
        // this size.
        if (item.Fitter) Guarded("layout", [&] { item.Fitter->Fit(axis, wishes); });
    }
    for (std::size_t i = first; i < _items.size(); ++i) {
        const Item& item = _items[i];
        if (item.Group) Guarded("layout", [&] { item.Group->Place(axis, ChildrenOf(item)); });
    }
}

// ---- Passes ---------------------------------------------------------------------------------------------

std::vector<std::string> LayoutPass::TellResized(const Node* within) {
    std::vector<std::string> told;
    const auto listeners = Hooks().Listeners(Hook::Resized);
    if (_knownSizes.size() > 2 * listeners.size() + 64) {
        std::erase_if(_knownSizes, [](const auto& known) { return !known.second.Owner->Lasts(); });
    }
    for (Component* component : listeners) {
        if (!component->GetLife()->Lasts() || !component->Effective()) continue;
        Node& node = component->GetNode();
        const Rect* rect = node.Get<Rect>();
        if (!rect || (within && !IsWithin(node, within))) continue;
        const Vec2 size = rect->Size();
        KnownSize& known = _knownSizes[component];
        if (known.Owner == component->GetLife() && known.Size == size) continue;
        known = {component->GetLife(), size};
        told.push_back(node.Path());
        try {
            component->OnResized();
        } catch (...) {
            ReportCurrentException(
                Format("OnResized of {0} on {1}", Types().NameOf(typeid(*component)), told.back()));
        }
    }
    return told;
}

template <class F>
void LayoutPass::Settle(const Node* within, F&& layOut) {
    layOut();
    // An `OnResized` hook may ask for a layout, too. Sizes aren't checked then: the layout that called the
    // hook does that.
    if (_isTelling) return;
    _isTelling = true;
    std::vector<std::string> told = TellResized(within);
    for (int round = 1; round < MostRounds && !told.empty(); ++round) {
        layOut();
        told = TellResized(within);
    }
    _isTelling = false;
    if (told.empty()) return;
    Log().Once(LogKind::Error, "sizes keep changing each other: " + Join(told, ", "));
}

void LayoutPass::Run() {
    Settle(nullptr, [this] {
        Hooks().RunStarts();  // `OnResized` may have created components, too
        for (Node* top : Scenes().Tops()) Visit(*top);
    });
}

void LayoutPass::LayOutNow(Rect& rect) {
    if (!_items.empty()) throw std::logic_error("sizes are just being found: ask for WishesOf");
    Node* top = &rect.GetNode();
    for (Node* above = top; above; above = above->Parent()) {
        const auto lays = [](const auto* component) { return component && component->Enabled(); };
        if (lays(above->Get<LayoutGroup>()) || lays(above->Get<LayoutFitter>())) top = above;
    }
    Settle(top, [this, top] { Visit(*top); });
}

void LayOutNow(Rect& rect) {
    Singleton<LayoutPass>().LayOutNow(rect);
}

LayoutWishes WishesOf(Rect& rect, Axis axis) {
    return Singleton<LayoutPass>().WishesOf(rect, axis);
}

namespace {

/// A rectangle that its template doesn't describe covers its parent.
void FillParent(Node& node, const Told& told) {
    auto* rect = node.Get<Rect>();
    if (rect && told.IsNew(*rect) && !told.Elements.contains(rect)) rect->Fill();
}

}  // namespace

void StartLayout() {
    AddTemplateDefault(&FillParent);
    Types().Add<Rect, LayoutElement, Row, Column, Grid, SizeFitter, AspectFitter, CanvasScaler>();
    Types().AllowInPackages<Rect, LayoutElement, Row, Column, Grid, AspectFitter>();
    Frames().Attach(
        Step::Layout, "layout", [] { Singleton<LayoutPass>().Run(); }, Follows);
}

}  // namespace engine
