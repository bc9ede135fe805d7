#pragma once

#include "engine/base/Math.h"

#include <cstdint>
#include <vector>

struct SDL_Window;

namespace tools {

/// The simplest program with a window, as large as the game's. It uses nothing of the engine.
class BareWindow {
public:
    /// The number of samples for each pixel, which make edges smooth; 0: none.
    explicit BareWindow(int samples = 0);
    void Show(engine::Color color);
    void Swap();
    engine::Vec2 Size() const { return _size; }

private:
    SDL_Window* _window = nullptr;
    engine::Vec2 _size;
};

/// Arrows and dots as triangles, calculated one by one into one buffer.
class PlainBoard {
public:
    std::vector<std::vector<engine::Vec2>> Arrows;  // the corners of the arrows, from the tail
    std::vector<engine::Vec2> Dots;
    // The color that is stored for each corner of a triangle. Null: no colors are stored.
    const engine::Color* Color = nullptr;

    /// Calculates the triangles after all arrows have moved along their paths by this distance.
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

/// A complete program that draws a PlainBoard into its window. `halfHeight` is half the visible height in
/// units.
class PlainBoardWindow {
public:
    explicit PlainBoardWindow(float halfHeight, int samples = 4);
    void Draw(const PlainBoard& board);

private:
    BareWindow _window;
    unsigned _buffers[2] = {};
};

}  // namespace tools
