#include "engine/draw/Graphic.h"

#include "engine/base/Singletons.h"
#include "engine/draw/Batch.h"
#include "engine/draw/Fades.h"
#include "engine/draw/Sharpness.h"

namespace engine {

void Graphic::Fields(Visitor& visit) {
    VISIT(Color, Touchable, Material);
}

void Graphic::SetTint(engine::Color tint) {
    _tint = tint;
}

void Graphic::CrossFade(engine::Color target, float seconds, bool isUnscaled, bool withAlpha) {
    if (!withAlpha) target.A = _tint.A;
    Singleton<TintFades>().Start(*this, target, seconds, isUnscaled);
}

Rect& Graphic::RectNow() const {
    if (!_rect) _rect = &RectOf(GetNode());
    return *_rect;
}

const MeshBuilder& Graphic::BuiltMesh() {
    const Vec2 size = Size();
    const Vec2 pivot = RectNow().Pivot;
    const float sharpness = Sharpness().PixelsPerUnit();
    if (_builtVersion == _version && _builtSize == size && _builtPivot == pivot && _builtColor == Color &&
        _builtSharpness == sharpness) {
        return _mesh;
    }
    _builtVersion = _version;
    _builtSize = size;
    _builtPivot = pivot;
    _builtColor = Color;
    _builtSharpness = sharpness;
    _mesh.Clear();
    BuildMesh(_mesh);
    for (MeshEffect* effect : GetNode().All<MeshEffect>()) {
        if (effect->Enabled()) effect->Modify(_mesh);
    }
    return _mesh;
}

void Graphic::DrawInto(Batch& batch) {
    const MeshBuilder& mesh = BuiltMesh();
    batch.Add(mesh, {Picture(), Material ? Material : DefaultMaterial(), _tint, IsSharp()});
}

void MeshEffect::MarkGraphic() {
    if (Graphic* graphic = Get<Graphic>()) graphic->MarkDirty();
}

}  // namespace engine
