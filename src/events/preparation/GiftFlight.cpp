#include "events/preparation/GiftFlight.h"

#include "engine/tween/Targets.h"

#include <utility>

namespace events::preparation {

namespace {

constexpr float Step = 1 / 59.0f;  // seconds; the unit of time in the tables below

struct Turning {
    float At, Lasts, Degrees;
};
constexpr Turning Turns[] = {
    {0, 10, 10}, {10, 5, 0}, {50, 3, -8.74f}, {53, 4, 9.7f}, {57, 3, -8.74f}, {60, 3, -4.37f}, {63, 3, 0}};

struct Stretching {
    float At, Lasts, Wide, High;
};
constexpr Stretching Stretches[] = {
    {0, 10, 1.28f, 1.28f},
    {10, 5, 0.85f, 0.85f},
    {15, 3, 0.8f, 1.14f},
    {18, 7, 1, 1},
    {25, 5, 0.8f, 1.14f},
    {30, 5, 1.15f, 0.83f},
    {35, 10, 1.39f, 2.08f},
    {45, 5, 2, 2},
    {50, 13, 2.29f, 1.78f},
    {63, 3, 1, 1},
    {66, 4, 2.34f, 2.28f},
    {81, 2, 2.74f, 2.71f},
    {83, 3, 3.13f, 2.5f},
    {86, 5, 3.34f, 2.48f},
};

struct Hop {
    float At, Lasts, Heights;  // in heights of the box, upwards
};
constexpr Hop Hops[] = {
    {10, 5, -0.15f}, {25, 10, -0.24f}, {35, 10, 0.69f}, {45, 5, -0.36f}, {66, 4, 0.77f}, {70, 10, 0.32f}};

constexpr float Travels = 15, TravelLasts = 10, Bursts = 70, Fades = 10;

}  // namespace

void GiftFlight::Fields(engine::Visitor& visit) {
    VISIT(_box, _lid, _all);
}

void GiftFlight::Take(const engine::Node& gift, const FieldLook& look) {
    engine::Node& node = GetNode();
    _box->SetSprite(look.GiftBox);
    _lid->SetSprite(look.GiftLid);
    _all->Alpha = 1;
    node.Scale = {1, 1};
    node.Rotation = 0;
    node.SetActive(true);
    node.SetWorldPosition(gift.WorldPosition());
}

engine::Sequence GiftFlight::Fly(const engine::Node& to, std::function<void()> burst) {
    engine::Node& node = GetNode();
    engine::Rect& rect = engine::RectOf(node);
    engine::Sequence flight(*this);
    for (const auto& [at, lasts, degrees] : Turns) {
        flight.Insert(at * Step, engine::Rotate(node, degrees, lasts * Step));
    }
    for (const auto& [at, lasts, wide, high] : Stretches) {
        flight.Insert(at * Step, engine::Scale(node, engine::Vec2{wide, high}, lasts * Step));
    }
    for (const auto& [at, lasts, heights] : Hops) {
        flight.Insert(at * Step, engine::MoveY(rect, heights * rect.Height(), lasts * Step).Relative());
    }
    flight.Insert(Travels * Step, engine::MoveWorld(node, to.WorldPosition(), TravelLasts * Step));
    flight.CallAt(Bursts * Step, std::move(burst));
    flight.Insert(Bursts * Step, engine::Fade(*_all, 0, Fades * Step));
    return flight;
}

}  // namespace events::preparation
