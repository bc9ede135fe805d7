#pragma once

#include "engine/layout/LayoutGroup.h"

#include <cstddef>
#include <span>
#include <string>
#include <unordered_map>
#include <vector>

namespace engine {

/// Computes the places and sizes of the interface. It asks every active group and fitter again in each frame,
/// so nobody has to report a change.
///
/// Groups that lie directly in other groups form a tree. It is measured from its leaves to its top and then
/// placed from its top to its leaves: first all widths, then all heights. Groups below plain nodes come
/// later, when the size of those is known.
class LayoutPass {
public:
    /// Lays out the whole interface and calls `OnResized` where a size has changed. Repeats both until no
    /// size changes.
    void Run();
    /// Lays out only the outermost group or fitter around the rectangle. If there is none, lays out what lies
    /// in the rectangle.
    void LayOutNow(Rect& rect);
    /// The sizes that the rectangle asks for, combined from all components of its node that ask for some.
    /// Groups give those of their last measurement.
    LayoutWishes WishesOf(Rect& rect, Axis axis);

private:
    /// What layout needs to know about a component's class. Kept, because `dynamic_cast` would take longer
    /// than the layout itself.
    struct Role {
        bool IsRect = false, IsGroup = false, IsFitter = false, IsElement = false, IsSource = false;
        bool Matters() const { return IsRect || IsFitter || IsSource; }
    };
    struct Source {
        LayoutSource* Asked;
        bool IsElement;
    };
    /// A node of the tree that is being laid out. Its children follow one another, further back in `_items`.
    struct Item {
        engine::Node* Node = nullptr;
        engine::Rect* Rect = nullptr;
        LayoutGroup* Group = nullptr;
        LayoutFitter* Fitter = nullptr;
        bool IsIgnored = false;
        std::size_t FirstSource = 0, SourceCount = 0;
        std::size_t FirstChild = 0, ChildCount = 0;
    };

    const Role& RoleOf(const Component& component);
    Item Look(Node& node);
    void Visit(Node& node);
    void LayOutTree(const Item& top);
    void LayOutAxis(std::size_t first, Axis axis);
    std::span<const LayoutChild> ChildrenOf(const Item& item) const;
    /// Combines the sizes that several components of a node ask for: `count` entries of `_sources`, from the
    /// index `first` on.
    LayoutWishes Combined(std::size_t first, std::size_t count, Axis axis) const;

    /// Calls `OnResized` of each component whose rectangle has a new size: of all, or only inside the node
    /// `within`. Returns the paths of their nodes.
    std::vector<std::string> TellResized(const Node* within);
    template <class F>
    void Settle(const Node* within, F&& layOut);

    std::unordered_map<const ComponentClass*, Role> _roles;
    // The nodes that are being laid out, and the sizes that they ask for. These lists are used as stacks and
    // keep their memory from frame to frame.
    std::vector<Item> _items;
    std::vector<LayoutChild> _children;  // one for each of `_items`
    std::vector<Source> _sources;

    struct KnownSize {
        std::shared_ptr<Life> Owner;
        Vec2 Size;
    };
    std::unordered_map<const Component*, KnownSize> _knownSizes;
    bool _isTelling = false;
};

/// Lays out the rectangle and the groups around it at once, so that the next line of code can read sizes and
/// places.
void LayOutNow(Rect& rect);
/// The size that the rectangle asks for, as of the last layout.
LayoutWishes WishesOf(Rect& rect, Axis axis);

/// Adds the layout to the frame, and its types to the registry.
void StartLayout();

}  // namespace engine
