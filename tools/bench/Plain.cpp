/*
 * Computes and draws a board of arrows and dots with as little machinery as possible, as a measure
 * for the game's own drawing. PlainBoard::Compute turns paths into flat lists of positions and
 * indices, and PlainBoardWindow::Draw sends these lists to the graphics card and shows them, so
 * Compute has to come first in each frame. BareWindow supplies the window and the graphics context
 * that the board's window needs before it can make its shaders and buffers.
 */
#include "tools/bench/Plain.h"

#include <GLES3/gl3.h>
#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace tools {

using engine::Vec2;

namespace {
constexpr Vec2 Phone{1125, 2436};
}  // namespace

// ---- The window ----------------------------------------------------------------------------------------

BareWindow::BareWindow(int samples) {
    SDL_Init(SDL_INIT_VIDEO);
    SDL_Rect room{0, 0, 1280, 900};
    SDL_GetDisplayUsableBounds(0, &room);
    // Shrinks the phone's size to fit 90% of the room but never enlarges it. In a room of 1280 by
    // 900 the height decides: 810 / 2436 is about 0.33, which gives a window of about 374 by 810.
    const float shown = std::min(
        {1.0f, 0.9f * static_cast<float>(room.w) / Phone.X, 0.9f * static_cast<float>(room.h) / Phone.Y});
    const int width = static_cast<int>(Phone.X * shown), height = static_cast<int>(Phone.Y * shown);
    _size = {static_cast<float>(width), static_cast<float>(height)};
    // SDL reads these attributes when it creates the window and the context, so they must be set
    // before.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_MULTISAMPLEBUFFERS, samples > 0);
    SDL_GL_SetAttribute(SDL_GL_MULTISAMPLESAMPLES, samples);
    _window = SDL_CreateWindow("bare", 0, 0, width, height, SDL_WINDOW_OPENGL);
    if (!_window || !SDL_GL_CreateContext(_window)) throw std::runtime_error(SDL_GetError());
}

void BareWindow::Show(engine::Color color) {
    glClearColor(color.R, color.G, color.B, color.A);
    glClear(GL_COLOR_BUFFER_BIT);
    Swap();
}

// Waits until the graphics card has finished, so that no work of this frame is left over for the
// next one.
void BareWindow::Swap() {
    SDL_GL_SwapWindow(_window);
    glFinish();
}

// Sets up the program, the buffers and the vertex layout once and leaves them bound. Draw relies
// on that and binds nothing itself.
PlainBoardWindow::PlainBoardWindow(float halfHeight, int samples) : _window(samples) {
    const unsigned program = glCreateProgram();
    const std::pair<unsigned, const char*> shaders[] = {
        {GL_VERTEX_SHADER,
            "#version 300 es\nlayout(location = 0) in vec2 at; uniform vec2 scale;\n"
            "void main() { gl_Position = vec4(at * scale, 0, 1); }"},
        {GL_FRAGMENT_SHADER,
            "#version 300 es\nout lowp vec4 color; void main() { color = vec4(0.02, 0.07, 0.26, 1); }"}};
    for (const auto& [kind, text] : shaders) {
        const unsigned shader = glCreateShader(kind);
        glShaderSource(shader, 1, &text, nullptr);
        glCompileShader(shader);
        glAttachShader(program, shader);
    }
    glLinkProgram(program);
    glUseProgram(program);
    // Scales the board so that halfHeight units reach from the middle to the upper edge. The
    // factor for X also has the window's proportions in it, so that squares stay square: with
    // halfHeight 20 in a window of 374 by 810, X gets about 0.108 and Y 0.05.
    glUniform2f(glGetUniformLocation(program, "scale"),
        _window.Size().Y / _window.Size().X / halfHeight,
        1 / halfHeight);
    glGenBuffers(2, _buffers);
    glBindBuffer(GL_ARRAY_BUFFER, _buffers[0]);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _buffers[1]);
    glEnableVertexAttribArray(0);
    // This call records the buffer that is bound at the moment, so it must follow glBindBuffer. It
    // also needs Vec2 to be just two floats.
    glVertexAttribPointer(0, 2, GL_FLOAT, false, sizeof(Vec2), nullptr);
}

void PlainBoardWindow::Draw(const PlainBoard& board) {
    const auto send = [](unsigned place, const auto& values) {
        const std::size_t bytes = values.size() * sizeof values[0];
        glBufferData(place, static_cast<GLsizeiptr>(bytes), values.data(), GL_STREAM_DRAW);
    };
    send(GL_ARRAY_BUFFER, board.Positions);
    send(GL_ELEMENT_ARRAY_BUFFER, board.Indices);
    glClearColor(0.95f, 0.96f, 0.99f, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    glDrawElements(GL_TRIANGLES, static_cast<int>(board.Indices.size()), GL_UNSIGNED_INT, nullptr);
    _window.Swap();
}

// ---- The triangles -------------------------------------------------------------------------------------

namespace {

// BoardBench gives the game's view the same sizes in its template. Change both together, or the
// two sides no longer do comparable work.
constexpr float LineWidth = 0.16f, HeadWidth = 0.44f, HeadLength = 0.36f, HeadOffset = -0.04f,
                HeadRadius = 0.05f;
constexpr int RoundSteps = 6, DiscSteps = 24;

}  // namespace

// Returns the index of the new vertex. While Color is set, Colors grows in step with Positions.
std::uint32_t PlainBoard::Add(Vec2 position) {
    Positions.push_back(position);
    if (Color) Colors.push_back(*Color);
    return static_cast<std::uint32_t>(Positions.size() - 1);
}

// The corners go across and not around: a and b are one end, c and d the other. The triangles are
// a, b, c and c, b, d.
void PlainBoard::AddQuad(Vec2 a, Vec2 b, Vec2 c, Vec2 d) {
    const std::uint32_t first = Add(a);
    Add(b);
    Add(c);
    Add(d);
    Indices.insert(Indices.end(), {first, first + 1, first + 2, first + 2, first + 1, first + 3});
}

// Adds a fan around `at`, with angles measured from `way`. It has steps + 1 points on the rim, so
// a full disc of 24 steps has 26 vertices, and its first and last rim points coincide.
void PlainBoard::AddSector(Vec2 at, Vec2 way, float from, float to, float radius, int steps) {
    const std::uint32_t middle = Add(at);
    const float start = std::atan2(way.Y, way.X) + from;
    for (int i = 0; i <= steps; ++i) {
        const float angle = start + (to - from) * static_cast<float>(i) / static_cast<float>(steps);
        Add(at + Vec2{std::cos(angle), std::sin(angle)} * radius);
    }
    for (std::uint32_t i = 1; i <= static_cast<std::uint32_t>(steps); ++i) {
        Indices.insert(Indices.end(), {middle, middle + i + 1, middle + i});
    }
}

// Adds a triangle with rounded corners. `way` must have length 1, because it scales the head's
// sizes directly.
void PlainBoard::AddHead(Vec2 at, Vec2 way) {
    const Vec2 side{-way.Y, way.X};
    const Vec2 corners[] = {at + way * (HeadOffset + HeadLength),
        at + way * HeadOffset + side * (HeadWidth / 2),
        at + way * HeadOffset - side * (HeadWidth / 2)};
    // Reserves the middle's index before the rim is known. Its position is filled in at the end.
    const std::uint32_t middle = Add({});
    for (int i = 0; i < 3; ++i) {
        const Vec2 toLast = corners[(i + 2) % 3] - corners[i], toNext = corners[(i + 1) % 3] - corners[i];
        const Vec2 a = toLast / toLast.Length(), b = toNext / toNext.Length();
        // A circle that touches both edges of a corner has its centre at radius / sin(half) along
        // the bisector and touches the edges at radius / tan(half). At the tip, half is about 31
        // degrees, so these distances are about 0.096 and 0.082.
        const float half = std::acos(a.Dot(b)) / 2;
        const Vec2 center = corners[i] + (a + b) / (a + b).Length() * (HeadRadius / std::sin(half));
        const Vec2 from = corners[i] + a * (HeadRadius / std::tan(half)) - center;
        const Vec2 to = corners[i] + b * (HeadRadius / std::tan(half)) - center;
        const float start = std::atan2(from.Y, from.X);
        // Takes the short way round: from 170 to -170 degrees this gives 20 and not -340.
        const float sweep = std::remainder(std::atan2(to.Y, to.X) - start, 2 * engine::Pi);
        for (int k = 0; k <= RoundSteps; ++k) {
            const float angle = start + sweep * static_cast<float>(k) / RoundSteps;
            Add(center + Vec2{std::cos(angle), std::sin(angle)} * HeadRadius);
        }
    }
    const auto count = static_cast<std::uint32_t>(Positions.size()) - middle - 1;
    Vec2 sum;
    // The rim has 3 * 7 = 21 points. For i = 21 the remainder is 0, which leads back to the first
    // rim point and closes the ring.
    for (std::uint32_t i = 1; i <= count; ++i) {
        sum += Positions[middle + i];
        Indices.insert(Indices.end(), {middle, middle + 1 + i % count, middle + i});
    }
    Positions[middle] = sum / static_cast<float>(count);
}

// Needs at least two corners, and neighbours must differ, because each segment is divided by its
// length.
void PlainBoard::AddArrow(const std::vector<Vec2>& corners, float distance) {
    // All of the arrow has moved by `distance`: the tail away from the first corner, and the head beyond the
    // last one.
    std::vector<Vec2> points;
    // What remains of the distance on the way to the tail. With corners (0, 0), (1, 0), (1, 1) and
    // a distance of 0.4, the tail is at (0.4, 0), the corner (1, 0) stays, and the line ends at
    // (1, 1.4).
    float left = distance;
    for (std::size_t i = 1; i < corners.size(); ++i) {
        const Vec2 segment = corners[i] - corners[i - 1];
        if (points.empty() && left <= segment.Length()) {
            points.push_back(corners[i - 1] + segment / segment.Length() * left);
        }
        left -= segment.Length();
        // The last corner is left out, since the line runs straight on through it.
        if (!points.empty() && i + 1 < corners.size()) points.push_back(corners[i]);
    }
    const Vec2 last = corners.back() - corners[corners.size() - 2], ahead = last / last.Length();
    // The arrow has left its path completely.
    if (points.empty()) points.push_back(corners.back() + ahead * left);
    // The arrow keeps its length even beyond its path: with a path of 2 and a distance of 3, the
    // tail is 1 and this end 3 beyond the last corner.
    points.push_back(corners.back() + ahead * distance);

    const float half = LineWidth / 2;
    Vec2 before;
    for (std::size_t i = 0; i + 1 < points.size(); ++i) {
        const Vec2 way = (points[i + 1] - points[i]) / (points[i + 1] - points[i]).Length();
        const Vec2 along = way * half, side = Vec2{way.Y, -way.X} * half;
        // At inner points the quads stop half a line width early. This leaves a square gap that
        // the joint below fills.
        const Vec2 start = i == 0 ? points[i] : points[i] + along;
        const Vec2 end = i + 2 == points.size() ? points[i + 1] : points[i + 1] - along;
        AddQuad(start + side, start - side, end + side, end - side);
        if (i == 0) {
            AddSector(points[i], way * -1, -engine::Pi / 2, engine::Pi / 2, half, RoundSteps);
        } else if (before.Dot(way) > 0.999f) {
            const Vec2 a = points[i] - along, b = points[i] + along;
            AddQuad(a + side, a - side, b + side, b - side);
        } else {
            // The sign of the cross product tells the turn, with Y pointing up: from (1, 0) to (0,
            // -1) it is -1, a right turn.
            const bool isRightTurn = before.X * way.Y - before.Y * way.X <= 0;
            // The joint is a quarter disc around the inner corner of the gap, as wide as the line,
            // so it meets both quads at their full width. It fits turns of 90 degrees. Sectors run
            // counterclockwise, so a right turn starts at `before` and a left turn at the reverse
            // of `way`.
            const Vec2 inner = points[i] - before * half + along;
            AddSector(inner, isRightTurn ? before : way * -1, 0, engine::Pi / 2, LineWidth, RoundSteps);
        }
        before = way;
    }
    AddHead(points.back(), before);
}

// Rebuilds everything from Arrows and Dots. Clearing the vectors keeps their memory, so later
// calls with the same board needn't allocate it again. Without a positive radius the dots are
// skipped.
void PlainBoard::Compute(float distance, float dotRadius) {
    Positions.clear();
    Colors.clear();
    Indices.clear();
    if (dotRadius > 0) {
        for (const Vec2 dot : Dots) AddSector(dot, {1, 0}, 0, 2 * engine::Pi, dotRadius, DiscSteps);
    }
    for (const auto& corners : Arrows) AddArrow(corners, distance);
}

}  // namespace tools
