#pragma once

#include "engine/base/Math.h"

#include <cstdint>
#include <vector>

struct SDL_Window;

namespace tools {

/// The least that any game with a window does, as large as the game's own. Nothing of the engine is in it.
class BareWindow {
public:
    /// Smooth edges by so many samples a pixel; 0: none.
    explicit BareWindow(int samples = 0);
    void Show(engine::Color color);
    void Swap();
    engine::Vec2 Size() const { return _size; }

private:
    SDL_Window* _window = nullptr;
    engine::Vec2 _size;
};

/// Arrows and dots as triangles, computed one by one into one buffer.
class PlainBoard {
public:
    std::vector<std::vector<engine::Vec2>> Arrows;  // their corners, tail first
    std::vector<engine::Vec2> Dots;
    const engine::Color* Color = nullptr;  // for each corner; none: one for all

    /// The arrows have slid so far along their paths.
    void Compute(float distance, float dotRadius = 0);

    std::vector<engine::Vec2> Positions;
    std::vector<engine::Color> Colors;
    std::vector<std::uint32_t> Indices;

private:
    std::uint32_t Add(engine::Vec2 position);
    void AddQuad(engine::Vec2 a, engine::Vec2 b, engine::Vec2 c, engine::Vec2 d);
    void AddSector(engine::Vec2 at, engine::Vec2 way, float from, float to, float radius, int steps);
    void AddHead(engine::Vec2 at, engine::Vec2 way);
    void AddArrow(const std::vector<engine::Vec2>& corners, float distance);
};

/// A whole program that draws such a board into its window, `halfHeight` units to each side of the middle.
class PlainBoardWindow {
public:
    explicit PlainBoardWindow(float halfHeight, int samples = 4);
    void Draw(const PlainBoard& board);

private:
    BareWindow _window;
    unsigned _buffers[2] = {};
};

}  // namespace tools
