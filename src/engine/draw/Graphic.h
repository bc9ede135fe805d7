#pragma once

#include "engine/draw/MeshBuilder.h"
#include "engine/draw/Visual.h"
#include "engine/layout/Rect.h"

#include <cstdint>
#include <memory>

namespace engine {

class Material;
class Texture;

/// Something of the interface that is drawn and can be touched: a picture, a text, a plain colour.
/// It keeps a mesh in its own space until marked dirty or its rectangle changes.
class Graphic : public Visual {
public:
    using Needs = With<Rect>;
    void Fields(Visitor& visit);

    engine::Color Color;
    bool Touchable = true;
    std::shared_ptr<const engine::Material> Material;  // none: the graphic's default

    void SetColor(engine::Color color) { Color = color; }
    /// Multiplied into what is drawn, without building the mesh anew: what buttons fade.
    const engine::Color& Tint() const { return _tint; }
    void SetTint(engine::Color tint);
    /// Brings the tint to the target in so many seconds. Its alpha stays as it is unless `withAlpha`.
    virtual void CrossFade(engine::Color target, float seconds, bool isUnscaled, bool withAlpha);

    /// The mesh is built anew before it is drawn next. Call it after writing fields other than the colour.
    void MarkDirty() { ++_version; }
    void OnFields() override { MarkDirty(); }

    /// The mesh in this node's space, with the effects of this node's MeshEffects, up to date.
    const MeshBuilder& BuiltMesh();
    Vec2 Size() const { return RectNow().Size(); }
    Rect& RectNow() const;

    // ---- What kinds of graphics differ in
    virtual void BuildMesh(MeshBuilder& mesh) = 0;
    virtual std::shared_ptr<const Texture> Picture() const { return nullptr; }  // none: white
    virtual std::shared_ptr<const engine::Material> DefaultMaterial() const {
        return nullptr;
    }  // none: sprites
    /// Its corners lie on whole pixels while it stands upright at its own size: pictures with straight edges.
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
    float _builtSharpness = 0;  // pixels a unit
    mutable Rect* _rect = nullptr;
};

/// Changes the mesh of the graphic on the same node after it was built: gradients and the like.
/// Effects run in the components' order while they are enabled.
class MeshEffect : public Component {
public:
    virtual void Modify(MeshBuilder& mesh) = 0;
    void OnEnable() override { MarkGraphic(); }
    void OnDisable() override { MarkGraphic(); }
    void OnFields() override { MarkGraphic(); }
    void MarkGraphic();  // after one of its values changed
};

}  // namespace engine
