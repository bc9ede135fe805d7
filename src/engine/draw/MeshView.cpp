#include "engine/draw/MeshView.h"

#include "engine/draw/Batch.h"

namespace engine {

void MeshView::Fields(Visitor& visit) {
    VISIT(Material, Tint, Order);
}

void MeshView::DrawInto(Batch& batch) {
    if (Mesh) batch.Add(*Mesh, {nullptr, Material, Tint});
}

}  // namespace engine
