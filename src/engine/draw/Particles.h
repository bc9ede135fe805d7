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

/// A value chosen anew each time: at least `From`, at most `To`.
struct Range {
    float From = 0, To = 0;
    float Pick() const;
};
template <>
struct ValueTypeOf<Range> : FloatsType<Range> {};

/// So many at once, so many seconds after the start.
struct ParticleBurst {
    float At = 0;
    int Count = 0;
    void Fields(Visitor& visit);
};

enum class ParticleShape {
    Point,
    Circle,   // on its line, flying outwards
    Frame,    // on a box's four sides, flying outwards
    Box,      // anywhere in it
    Picture,  // wherever the shape's picture is opaque
};
InCamelCase Names(ParticleShape);

/// Many small pictures that fly off, such as confetti. Sizes, speeds and gravity are units of its node.
class Particles final : public Visual {
public:
    void Fields(Visitor& visit);

    bool PlaysAtStart = true;
    float Duration = 1;  // of emission, in seconds
    bool Loop = false;
    int MaxCount = 1000;  // 5000 at most
    std::optional<int> Order;

    // ---- How many, and where they start
    float RatePerSecond = 0;
    float RatePerUnit = 0;  // of the node's way through the world
    std::vector<ParticleBurst> Bursts;
    ParticleShape Shape = ParticleShape::Point;
    Vec2 ShapeScale{1, 1};  // width and height
    std::shared_ptr<const Pixels> ShapePicture;

    // ---- What each one gets when it starts
    Range Lifetime{1, 1};
    Range Speed{0, 0};
    Range Direction{90, 90};  // degrees; from a circle, 0 is straight outwards
    Range Size{8, 8};
    Range Angle{0, 0};          // it is turned so far at the start ...
    Range Spin{0, 0};           // ... and so much each second
    std::vector<Color> Colors;  // one of them; none: white

    // ---- What becomes of it
    float Gravity = 0;  // units per second, each second, downwards
    float SizeAtEnd = 1;
    Curve SizeCurve;
    float AlphaAtEnd = 1;
    Curve AlphaCurve;

    std::shared_ptr<const engine::Sprite> Sprite;
    std::shared_ptr<const engine::Material> Material;
    float Alpha = 1;  // of them all

    /// Starts, or goes on after a pause; with all particles below its node.
    void Play(bool withChildren = true);
    void Emit(int count);
    void Pause() { _isPaused = true; }
    void Stop() { _isEmitting = false; }  // those in the air fly on
    void Clear() { _all.clear(); }
    bool Playing() const { return !_isPaused && (_isEmitting || !_all.empty()); }
    bool Paused() const { return _isPaused; }
    std::size_t Count() const { return _all.size(); }

    void OnEnable() override;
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
    float _time = 0;  // since the start or the loop's last turn
    float _owed = 0;  // parts of particles still to come
    Vec2 _lastPlace;
};

}  // namespace engine
