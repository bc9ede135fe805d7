#pragma once

#include "engine/base/Event.h"
#include "engine/draw/Graphic.h"
#include "engine/input/PointerEvents.h"

#include <vector>

namespace gallery {

/// The present theme's colors as points in a cube: red to the right, green upwards, blue into the depth. Drag
/// to turn it: ./play --open color_cube
///
/// Larger points can be dragged to other colors. Points of one shape are joined by lines, so two make a line,
/// and four a tetrahedron.
class ColorCube final : public engine::Graphic, public engine::PointerDown, public engine::Drag {
public:
    struct Shape {
        std::vector<engine::Color> Points;
        void Fields(engine::Visitor& visit);
    };
    void Fields(engine::Visitor& visit);

    const std::vector<Shape>& Shapes() const { return _shapes; }
    struct Place {
        float X = 0, Y = 0, Z = 0;  // Z grows away from the viewer
        engine::Vec2 OnScreen() const { return {X, Y}; }
    };
    Place PlaceOf(const engine::Color& color) const;
    /// Raised when a point of a shape was moved.
    engine::Event<> ChangeEvent;

    void OnCreate() override;
    void OnPointerDown(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
    void BuildMesh(engine::MeshBuilder& mesh) override;

private:
    float Side() const;
    engine::Color ColorAt(const Place& place) const;
    void AddLine(engine::MeshBuilder& mesh, const engine::Color& from, const engine::Color& to) const;
    void AddThemeColors(engine::MeshBuilder& mesh) const;
    void AddDisc(
        engine::MeshBuilder& mesh, engine::Vec2 middle, float diameter, const engine::Color& color) const;

    float _lineSize = 2;
    float _pointSize = 16;
    engine::Vec2 _turn{35, 25};  // degrees around the vertical and the horizontal axis
    std::vector<Shape> _shapes;
    engine::Color* _held = nullptr;  // the point that the finger moves; null: it turns the cube
};

/// Writes the colors of the cube's shapes into the label beside it, as themes need them.
class ColorCodes final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);
    void OnCreate() override;

private:
    void Write();

    engine::Ref<ColorCube> _cube;
};

}  // namespace gallery
