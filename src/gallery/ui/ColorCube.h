#pragma once

#include "engine/draw/Graphic.h"
#include "engine/input/PointerEvents.h"

namespace gallery {

/// The present theme's colors as points in a cube: red to the right, green upwards, blue into the depth. Drag
/// to turn it: ./play --open color_cube
class ColorCube final : public engine::Graphic, public engine::Drag {
public:
    void Fields(engine::Visitor& visit);

    void OnCreate() override;
    void OnDrag(engine::PointerEvent& event) override;
    void BuildMesh(engine::MeshBuilder& mesh) override;

private:
    struct Place {
        float X = 0, Y = 0, Z = 0;  // Z grows away from the viewer
        engine::Vec2 OnScreen() const { return {X, Y}; }
    };
    Place PlaceOf(const engine::Color& color) const;
    void AddLine(engine::MeshBuilder& mesh, const engine::Color& from, const engine::Color& to) const;
    void AddPoint(engine::MeshBuilder& mesh, const engine::Color& color) const;

    float _lineSize = 2;
    float _pointSize = 16;
    engine::Vec2 _turn{35, 25};  // degrees around the vertical and the horizontal axis
};

}  // namespace gallery
