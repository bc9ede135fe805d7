#pragma once

#include "engine/layout/LayoutGroup.h"

#include <cstddef>
#include <cstdint>
#include <span>
#include <string>
#include <unordered_map>
#include <vector>

namespace engine {

/// Gives every active group and fitter its say, each frame anew: nothing is marked dirty, nothing is missed.
///
/// Groups that lie directly in groups form one tree. It is measured from its leaves and placed from its top,
/// first all widths, then all heights. What lies deeper, below plain nodes, follows with its size known.
class LayoutPass {
public:
    /// The whole interface, then OnResized where a size changed; again until nothing changes any more.
    void Run();
    /// The same for the outermost group or fitter that holds the rectangle, or for what lies in it.
    void LayOutNow(Rect& rect);
    /// What the node's sources ask for together; groups answer as they were measured last.
    LayoutWishes WishesOf(Rect& rect, Axis axis);

private:
    /// What layout needs to know of a component's class. Asking the language each time would take longer
    /// than the layout itself.
    struct Role {
        bool IsRect = false, IsGroup = false, IsFitter = false, IsElement = false, IsSource = false;
        bool Matters() const { return IsRect || IsFitter || IsSource; }
    };
    struct Source {
        LayoutSource* Asked;
        bool IsElement;
    };
    /// A node of the tree being laid out. Its children stand side by side further on.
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
    /// Of so many sources from that one on.
    LayoutWishes Combined(std::size_t first, std::size_t count, Axis axis) const;

    /// Calls OnResized for components within that node (none: all). Returns the nodes that had one.
    std::vector<std::string> TellResized(const Node* within);
    template <class F>
    void Settle(const Node* within, F&& layOut);

    std::unordered_map<const ComponentClass*, Role> _roles;
    // Used as stacks, and kept from frame to frame for their memory.
    std::vector<Item> _items;
    std::vector<LayoutChild> _children;  // beside the items
    std::vector<Source> _sources;

    struct KnownSize {
        std::shared_ptr<Life> Owner;
        Vec2 Size;
    };
    std::unordered_map<const Component*, KnownSize> _knownSizes;
    bool _isTelling = false;
};

/// Lays out inside the call, so that sizes and places can be read in the next line.
void LayOutNow(Rect& rect);
/// How large the rectangle would like to be, as of the last layout.
LayoutWishes WishesOf(Rect& rect, Axis axis);

/// Adds the layout to the frame, and its types.
void StartLayout();

}  // namespace engine
