#pragma once

#include "engine/draw/Material.h"
#include "engine/draw/MeshBuilder.h"
#include "engine/draw/Walk.h"

#include <cstdint>
#include <memory>
#include <vector>

namespace engine {

class Mesh;

/// What a camera sees, and how many pixels show it.
struct View {
    Vec2 Center;
    float HalfHeight = 5;
    Vec2 Pixels;

    Matrix ToPixels() const;  // from the world; the lower left pixel's corner is (0, 0)
};

/// As the graphics card gets them. Positions are pixels, colours premultiplied.
struct DrawnVertex {
    Vec2 Position;
    std::uint32_t Color = 0;
    Vec4 Uv;
};

/// What a call does with the stencil, where it equals `Level`.
enum class StencilUse { Draw, Raise, Lower };

/// Triangles that go to the card in one go.
struct DrawCall {
    std::shared_ptr<const Texture> Picture;
    std::shared_ptr<const engine::Material> Material;  // none: sprites
    std::uint64_t PictureVersion = 0;
    std::uint64_t MaterialVersion = 0;
    Box Clip;  // whole pixels
    StencilUse Stencil = StencilUse::Draw;
    int Level = 0;
    std::uint32_t First = 0;  // index
    std::uint32_t Count = 0;

    bool JoinsWith(const DrawCall& next) const;
    bool operator==(const DrawCall&) const = default;
};

/// A whole picture, ready to be drawn. Two equal ones look equal.
struct DrawList {
    std::vector<DrawnVertex> Vertices;
    std::vector<std::uint32_t> Indices;
    std::vector<DrawCall> Calls;
    bool HasMasks = false;

    bool operator==(const DrawList& other) const;
    /// Holds nothing, but keeps its memory for the next picture.
    void Clear();
};

/// Turns what is visible into few draw calls. The order is never changed to save one.
class Batch {
public:
    /// A list that is no longer needed lends its memory: large boards fill half a megabyte in each frame.
    explicit Batch(const View& view, DrawList old = {});

    /// All that the view sees of these.
    void Add(const std::vector<WalkedVisual>& visuals);
    /// What is added next lies over everything, and its places are pixels.
    void BeginOverlay();
    DrawList Finish();

    // ---- For visuals, which add their triangles with these
    struct Look {
        std::shared_ptr<const Texture> Picture;            // none: white
        std::shared_ptr<const engine::Material> Material;  // none: sprites
        Color Tint;
        bool IsSharp = false;  // corners lie on whole pixels when shown at the device's scale, unrotated
    };
    void Add(const MeshBuilder& mesh, const Look& look);
    void Add(const Mesh& mesh, const Look& look);
    /// What a view shows of these, fitted into a box by its height.
    void AddView(const View& view, Box box, const std::vector<WalkedVisual>& visuals);
    float Alpha() const { return _alpha; }
    /// Whether the view shows any of a box in the visual's own space.
    bool Sees(const Box& box) const;

private:
    using Masks = std::vector<const ShapeMask*>;
    std::optional<Vec2> TakeWhite(DrawCall& call) const;
    void Push(const DrawCall& call);
    void SetMasks(const Masks& masks);
    void RaiseMask(const ShapeMask& mask);
    void LowerMask();
    void FillStencil(StencilUse use, int level, Box area);
    DrawCall CallFor(const Look& look) const;
    Box BoundsInPixels(const MeshBuilder& mesh) const;
    Box ClipInPixels(const std::optional<Box>& clip) const;

    View _view;
    Matrix _toPixels;
    float _sharpScale = 0;
    DrawList _list;
    Masks _masks;
    std::vector<Box> _maskAreas;  // pixels that each mask may have raised

    // Of the visual that is being added.
    Matrix _place;
    float _alpha = 1;
    Box _clip;
    StencilUse _use = StencilUse::Draw;
    int _level = 0;
};

}  // namespace engine
