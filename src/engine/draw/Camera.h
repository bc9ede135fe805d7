#pragma once

#include "engine/draw/Renderer.h"
#include "engine/scene/Node.h"

#include <memory>

namespace engine {

class Rect;
class RenderTexture;

/// Looks straight at the world around its node. The one without a target shows the screen; the interface
/// stands before it. Others draw into their textures, each frame while enabled, else only when told to.
/// It sees whatever lies in its box: things with a picture of their own are placed far away.
class Camera final : public Component {
public:
    void Fields(Visitor& visit);

    float HalfHeight = 5;               // world units; the width follows from the target's shape
    Color ClearColor = Color::Clear();  // the screen is never transparent: there it covers black
    std::shared_ptr<RenderTexture> Target;

    void RenderNow();
    /// The same without anything but this node and what lies below it.
    void RenderNow(const Node& alone);
    /// Shares of the target, (0, 0) at the bottom left.
    Vec2 ToViewport(Vec2 world) const;
    Vec2 ToWorld(Vec2 viewport) const;
    engine::View View() const;

    /// The screen's camera; none when the scene has none.
    static Camera* Main();

    void OnEnable() override;
    void OnDisable() override;

private:
    void Render(const std::vector<WalkedVisual>& visuals);

    Painter _painter;
};

/// What the screen shows: the main camera's view, or the interface's 10 units of height when there is none.
View ScreenView();
/// From the device's pixels, counted from its bottom left, to the world and back.
Vec2 ScreenToWorld(Vec2 pixels);
Vec2 WorldToScreen(Vec2 world);
/// A point of the screen in a rectangle's own space, from its pivot.
Vec2 FromScreen(const Rect& rect, Vec2 pixels);
/// Whether it lies within the screen's edges, at least in part. Something may cover it.
bool IsOnScreen(const Rect& rect);

/// Draws the enabled cameras' textures. The frame does it.
void RenderCameras();

}  // namespace engine
