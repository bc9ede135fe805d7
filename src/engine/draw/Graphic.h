#pragma once

#include "engine/draw/MeshBuilder.h"
#include "engine/draw/Visual.h"
#include "engine/layout/Rect.h"

#include <cstdint>
#include <memory>

namespace engine {

class Material;
class Texture;

/// Something in the interface that is drawn and can be touched: a picture, a text, a plain color. Its mesh is
/// built again only after `MarkDirty` or when its color or rectangle has changed.
class Graphic : public Visual {
public:
    using Needs = With<Rect>;
    void Fields(Visitor& visit);

    engine::Color Color;
    bool Touchable = true;
    std::shared_ptr<const engine::Material> Material;  // none for the default material

    void SetColor(engine::Color color) { Color = color; }
    /// A color that is multiplied with the finished mesh. Buttons fade this, since the mesh needn't be built
    /// again.
    const engine::Color& Tint() const { return _tint; }
    void SetTint(engine::Color tint);
    /// Fades the tint to the target. Its alpha changes only if `withAlpha`.
    virtual void CrossFade(engine::Color target, float seconds, bool isUnscaled, bool withAlpha);

    /// Asks for a new mesh before the next drawing. Call this after writing fields other than the color.
    void MarkDirty() { ++_version; }
    void OnFields() override { MarkDirty(); }

    /// The current mesh in this node's space, after all mesh effects of the node.
    const MeshBuilder& BuiltMesh();
    Vec2 Size() const { return RectNow().Size(); }
    Rect& RectNow() const;

    // ---- For derived classes
    virtual void BuildMesh(MeshBuilder& mesh) = 0;
    virtual std::shared_ptr<const Texture> Picture() const { return nullptr; }  // none to draw plain colors
    /// The material that is used if `Material` isn't set. None means the material of sprites.
    virtual std::shared_ptr<const engine::Material> DefaultMaterial() const { return nullptr; }
    /// Whether the graphic's corners should lie on whole pixels, if it is upright and not scaled: for
    /// pictures with straight edges.
    virtual bool IsSharp() const { return false; }

    void DrawInto(Batch& batch) override;

private:
    engine::Color _tint;
    MeshBuilder _mesh;
    std::uint32_t _version = 1;
    std::uint32_t _builtVersion = 0;
    Vec2 _builtSize;
    Vec2 _builtPivot;
    engine::Color _builtColor;
    float _builtSharpness = 0;  // the pixels per unit for which the mesh was built
    mutable Rect* _rect = nullptr;
};

/// Changes the finished mesh of the graphic on the same node, for example to a gradient. Enabled effects run
/// in the order of the components.
class MeshEffect : public Component {
public:
    virtual void Modify(MeshBuilder& mesh) = 0;
    void OnEnable() override { MarkGraphic(); }
    void OnDisable() override { MarkGraphic(); }
    void OnFields() override { MarkGraphic(); }
    void MarkGraphic();  // derived classes call this when a value has changed
};

}  // namespace engine
