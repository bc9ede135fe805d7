#include "engine/draw/MeshView.h"

#include "engine/draw/Batch.h"

namespace engine {

void MeshView::Fields(MeshView& self, Visitor& visit) {
    visit("material", self.Material);
    visit("tint", self.Tint);
    visit("order", self.Order);
}

void MeshView::DrawInto(Batch& batch) {
    if (Mesh) batch.Add(*Mesh, {nullptr, Material, Tint});
}

}  // namespace engine
