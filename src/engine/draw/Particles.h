#pragma once

#include "engine/assets/Assets.h"
#include "engine/base/Curve.h"
#include "engine/draw/Material.h"
#include "engine/draw/MeshBuilder.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/Visual.h"

#include <memory>
#include <vector>

namespace engine {

struct Pixels;

/// A random value, chosen anew each time between `From` and `To`.
struct Range {
    float From = 0, To = 0;
    float Pick() const;
};
template <>
struct ValueTypeOf<Range> : FloatsType<Range> {};

/// A number of particles that start together, some seconds after the effect began.
struct ParticleBurst {
    float At = 0;
    int Count = 0;
    void Fields(Visitor& visit);
};

enum class ParticleShape {
    Point,
    Circle,  // particles start on the edge of a circle and fly outwards
    Frame,   // particles start on the sides of a box and fly outwards
    Box,     // particles start anywhere in a box, or only on the opaque parts of `ShapePicture`
};
InCamelCase Names(ParticleShape);

/// Many small pictures that fly off, such as confetti. They move with the node, for example with a window
/// that slides away. Sizes, speeds and gravity are in units of the node.
class Particles final : public Visual {
public:
    void Fields(Visitor& visit);

    bool PlaysAtStart = true;
    float Duration = 1;  // for how many seconds new particles start
    bool Loop = false;
    int MaxCount = 1000;  // the most particles at once; values above 5000 count as 5000
    std::optional<int> Order;

    // ---- How many particles start, and where
    float RatePerSecond = 0;
    std::vector<ParticleBurst> Bursts;
    ParticleShape Shape = ParticleShape::Point;
    Vec2 ShapeScale{1, 1};  // width and height of the shape in which particles start
    std::shared_ptr<const Pixels> ShapePicture;

    // ---- Values of each new particle
    Range Lifetime{1, 1};
    Range Speed{0, 0};
    Range Direction{90, 90};  // of the flight, in degrees; from a circle or frame, 0 is straight outwards
    Range Size{8, 8};
    Range Angle{0, 0};          // the angle of the particle at its start, in degrees
    Range Spin{0, 0};           // how far the particle turns each second, in degrees
    std::vector<Color> Colors;  // each particle gets one of these; white if empty

    // ---- Changes during the flight
    float Gravity = 0;  // how much faster a particle falls each second, in units per second
    float SizeAtEnd = 1;
    Curve SizeCurve;
    float AlphaAtEnd = 1;
    Curve AlphaCurve;

    std::shared_ptr<const engine::Sprite> Sprite;
    std::shared_ptr<const engine::Material> Material;
    float Alpha = 1;  // multiplied with the alpha of each particle

    /// Starts the particles, or continues them after a pause. `withChildren` includes all particles below
    /// this node.
    void Play(bool withChildren = true);
    void Emit(int count);
    void Pause() { _isPaused |= Playing(); }
    void Stop() { _isEmitting = _isPaused = false; }  // particles that fly already go on
    void Clear() { _all.clear(); }
    bool Playing() const { return !_isPaused && (_isEmitting || !_all.empty()); }
    bool Paused() const { return _isPaused; }
    std::size_t Count() const { return _all.size(); }

    void OnEnable() override;
    void OnDisable() override;
    void OnFrame(float dt) override;
    double RestsFor() const override;
    void DrawInto(Batch& batch) override;
    std::optional<int> OwnOrder() const override { return Order; }

private:
    struct Particle {
        Vec2 Position, Velocity;
        float Size, Angle, Spin;
        float Age, Lifetime;
        engine::Color Color;
    };
    Vec2 PickPlace(Vec2& outwards) const;
    void EmitFor(float dt);
    void Move(float dt);

    std::vector<Particle> _all;
    MeshBuilder _mesh;
    bool _isEmitting = false;
    bool _isPaused = false;
    float _time = 0;  // seconds since the effect started or was repeated
    float _owed = 0;  // the fraction of a particle that is left over for the next frame
};

}  // namespace engine
