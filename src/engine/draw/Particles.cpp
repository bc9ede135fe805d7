#include "engine/draw/Particles.h"

#include "engine/base/Random.h"
#include "engine/draw/Batch.h"
#include "engine/draw/Pixels.h"
#include "engine/draw/Sharpness.h"
#include "engine/run/Frame.h"

namespace engine {

namespace {

constexpr int MostAtOnce = 5000;  // the most particles of one node, whatever its template says

Vec2 DirectionOf(float degrees) {
    return {std::cos(degrees * Pi / 180), std::sin(degrees * Pi / 180)};
}
Vec2 Turned(Vec2 v, Vec2 way) {
    return {v.X * way.X - v.Y * way.Y, v.X * way.Y + v.Y * way.X};
}

}  // namespace

float Range::Pick() const {
    return From == To ? From : Random().Range(From, To);
}

void ParticleBurst::Fields(Visitor& visit) {
    VISIT(At, Count);
}

void Particles::Fields(Visitor& visit) {
    VISIT(PlaysAtStart,
        Duration,
        Loop,
        MaxCount,
        Order,
        RatePerSecond,
        Bursts,
        Shape,
        ShapeScale,
        ShapePicture,
        Lifetime,
        Speed,
        Direction,
        Size,
        Angle,
        Spin,
        Colors,
        Gravity,
        SizeAtEnd,
        SizeCurve,
        AlphaAtEnd,
        AlphaCurve,
        Sprite,
        Material,
        Alpha);
}

void Particles::OnEnable() {
    if (PlaysAtStart) Play(false);
}

void Particles::Play(bool withChildren) {
    if (!_isPaused) {
        _isEmitting = true;
        _time = _owed = 0;
    }
    _isPaused = false;
    if (!withChildren) return;
    for (Particles* below : GetNode().AllBelow<Particles>()) below->Play(false);
}

Vec2 Particles::PickPlace(Vec2& outwards) const {
    switch (Shape) {
    case ParticleShape::Point:
        return {};
    case ParticleShape::Circle:
        outwards = DirectionOf(Random().Range(0, 360));
        return outwards * 0.5f * ShapeScale;
    case ParticleShape::Frame:
        outwards = DirectionOf(Random().Range(0, 360));
        return outwards * 0.5f /
               std::max(std::abs(outwards.X) / ShapeScale.X, std::abs(outwards.Y) / ShapeScale.Y);
    case ParticleShape::Box:
        break;
    }
    Vec2 place;
    constexpr int tries = 50;  // tries to find an opaque place; nearly empty pictures need many
    for (int i = 0; i < tries; ++i) {
        place = {Random().Float() - 0.5f, Random().Float() - 0.5f};
        if (!ShapePicture) break;
        const int x = static_cast<int>((place.X + 0.5f) * static_cast<float>(ShapePicture->Width));
        const int y = static_cast<int>((place.Y + 0.5f) * static_cast<float>(ShapePicture->Height));
        if (ShapePicture->At(x, y) >> 24 > 127) break;
    }
    return place * ShapeScale;
}

void Particles::Emit(int count) {
    const int room = std::min(MaxCount, MostAtOnce) - static_cast<int>(_all.size());
    for (int i = 0; i < std::min(count, room); ++i) {
        Vec2 outwards{1, 0};
        const Vec2 place = PickPlace(outwards);
        const Vec2 velocity = Turned(outwards, DirectionOf(Direction.Pick())) * Speed.Pick();
        const int color = Colors.empty() ? 0 : Random().Int(0, static_cast<int>(Colors.size()));
        _all.push_back({place,
            velocity,
            Size.Pick(),
            Angle.Pick(),
            Spin.Pick(),
            0,
            std::max(0.001f, Lifetime.Pick()),
            Colors.empty() ? Color::White() : Colors[color]});
    }
}

void Particles::EmitFor(float dt) {
    const float before = _time;
    _time += dt;
    for (const ParticleBurst& burst : Bursts) {
        if (burst.At >= before && burst.At < _time) Emit(burst.Count);
    }
    _owed = std::min(_owed + dt * RatePerSecond, static_cast<float>(MostAtOnce));
    const int due = static_cast<int>(_owed);
    _owed -= static_cast<float>(due);
    Emit(due);
    if (_time < Duration) return;
    _isEmitting = Loop;
    _time = 0;
}

void Particles::Move(float dt) {
    for (Particle& one : _all) {
        one.Age += dt;
        one.Velocity.Y -= Gravity * dt;
        one.Position += one.Velocity * dt;
        one.Angle += one.Spin * dt;
    }
    std::erase_if(_all, [](const Particle& one) { return one.Age >= one.Lifetime; });
}

// Otherwise a window that is shown again would begin with the rest of its last confetti.
void Particles::OnDisable() {
    Stop();
    Clear();
}

void Particles::OnFrame(float dt) {
    if (_isPaused) return;
    Move(dt);
    if (_isEmitting) EmitFor(dt);
}

double Particles::RestsFor() const {
    return Playing() ? 0 : Forever;
}

void Particles::DrawInto(Batch& batch) {
    if (_all.empty()) return;
    SpriteImage image;
    if (Sprite)
        image = Sprite->At(Size.To * Sharpness().PixelsPerUnit() / std::max(Sprite->Size.X, Sprite->Size.Y));
    const Box uv = image.Texture ? image.Uv : Box{0, 0, 1, 1};
    const Vec2 shape = Sprite ? Sprite->Size / std::max(Sprite->Size.X, Sprite->Size.Y) : Vec2{1, 1};
    _mesh.Clear();
    for (const Particle& one : _all) {
        const float share = one.Age / one.Lifetime;
        const float size = one.Size * Lerp(1.0f, SizeAtEnd, SizeCurve(share));
        const Color color = one.Color * Color{1, 1, 1, Lerp(1.0f, AlphaAtEnd, AlphaCurve(share))};
        const Vec2 way = DirectionOf(one.Angle);
        const std::uint32_t first = static_cast<std::uint32_t>(_mesh.Vertices.size());
        for (const Vec2 corner : {Vec2{0, 0}, Vec2{0, 1}, Vec2{1, 1}, Vec2{1, 0}}) {
            const Vec2 place = (corner - Vec2{0.5f, 0.5f}) * shape * size;
            _mesh.AddVertex(one.Position + Turned(place, way), color, uv.Min() + uv.Size() * corner);
        }
        _mesh.AddQuad(first, first + 1, first + 2, first + 3);
    }
    batch.Add(_mesh, {image.Texture, Material, Color{1, 1, 1, Alpha}});
}

}  // namespace engine
