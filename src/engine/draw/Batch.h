#pragma once

#include "engine/draw/Material.h"
#include "engine/draw/MeshBuilder.h"
#include "engine/draw/Walk.h"

#include <cstdint>
#include <memory>
#include <vector>

namespace engine {

class Mesh;
struct MaskPicture;

/// The part of the world that a camera shows, and the number of pixels for it.
struct View {
    Vec2 Center;
    float HalfHeight = 5;
    Vec2 Pixels;

    Matrix ToPixels() const;  // from world units; (0, 0) is the corner of the lower left pixel
};

/// A vertex as the graphics card gets it. Positions are pixels, colors are premultiplied.
struct DrawnVertex {
    Vec2 Position;
    std::uint32_t Color = 0;
    Vec4 Uv;
};

/// Triangles that are drawn with one call to the graphics card.
struct DrawCall {
    std::shared_ptr<const Texture> Picture;
    std::shared_ptr<const engine::Material> Material;  // none for the material of sprites
    std::shared_ptr<const MaskPicture> Mask;           // none to draw all
    std::uint64_t PictureVersion = 0;
    std::uint64_t MaterialVersion = 0;
    Box Clip;                 // nothing is drawn outside this box, in whole pixels
    std::uint32_t First = 0;  // where the triangles begin in the list of indices
    std::uint32_t Count = 0;

    bool JoinsWith(const DrawCall& next) const;
    bool operator==(const DrawCall&) const = default;
};

/// All draw calls of a picture. Equal lists give equal pictures.
struct DrawList {
    std::vector<DrawnVertex> Vertices;
    std::vector<std::uint32_t> Indices;
    std::vector<DrawCall> Calls;

    bool operator==(const DrawList& other) const;
    /// Removes all draw calls, but keeps their memory for the next picture.
    void Clear();
};

/// Collects what is visible into few draw calls. Never changes the order of drawing.
class Batch {
public:
    /// `old` is the list of an earlier picture, which nobody needs any more. Its memory is used again,
    /// because a large board fills half a megabyte in each frame.
    explicit Batch(const View& view, DrawList old = {});

    /// Adds those visuals to the picture that lie in the view.
    void Add(const std::vector<WalkedVisual>& visuals);
    /// Begins the part of the picture that covers all else, such as the status bar. Its places are pixels.
    void BeginOverlay();
    DrawList Finish();

    // ---- Used by visuals to add their triangles
    struct Look {
        std::shared_ptr<const Texture> Picture;            // none to draw plain colors
        std::shared_ptr<const engine::Material> Material;  // none for the material of sprites
        Color Tint;
        bool IsSharp = false;  // moves corners to whole pixels if shown upright and at the device's scale
    };
    void Add(const MeshBuilder& mesh, const Look& look);
    void Add(const Mesh& mesh, const Look& look);
    /// Adds the visuals as a camera with this view would show them, scaled to the height of the box.
    void AddView(const View& view, Box box, const std::vector<WalkedVisual>& visuals);
    float Alpha() const { return _alpha; }
    /// How much larger the current visual is shown than its rectangle says.
    float Scale() const;
    /// Whether any of a box would be visible. The box is in the space of the current visual.
    bool Sees(const Box& box) const;

private:
    struct PlacedMask {
        const ShapeMask* Mask;
        std::shared_ptr<const MaskPicture> Picture;
    };
    std::optional<Vec2> TakeWhite(DrawCall& call) const;
    void Push(const DrawCall& call);
    void SetMasks(const std::vector<const ShapeMask*>& masks);
    std::shared_ptr<const MaskPicture> PictureOf(const ShapeMask& mask) const;
    DrawCall CallFor(const Look& look) const;
    bool CoversAll(const MeshBuilder& mesh, const Box& bounds) const;
    Box Shown() const;  // the pixels that the masks let through
    Box ClipInPixels(const std::optional<Box>& clip) const;

    View _view;
    Matrix _toPixels;
    float _sharpScale = 0;
    DrawList _list;
    std::vector<PlacedMask> _masks;                // the outermost first
    std::shared_ptr<const engine::Material> _ink;  // replaces all materials, if set

    // Values of the visual that is being added.
    Matrix _place;
    float _alpha = 1;
    Box _clip;
};

}  // namespace engine
