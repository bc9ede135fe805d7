#pragma once

#include "engine/draw/Renderer.h"
#include "engine/scene/Node.h"

#include <memory>

namespace engine {

class Rect;
class RenderTexture;

/// A camera looks straight at the world around its node. The main camera, which has no target, shows the
/// screen: the interface, and in front of it all that lies outside of canvases. The others draw into
/// textures: in each frame while enabled, and otherwise when `RenderNow` is called. A camera draws everything
/// inside its box, so things for a texture are placed far away.
class Camera final : public Component {
public:
    void Fields(Visitor& visit);

    float HalfHeight = 5;               // world units; the width follows from the shape of the target
    Color ClearColor = Color::Clear();  // on the screen, transparent colors are mixed with black
    std::shared_ptr<RenderTexture> Target;

    void RenderNow();
    /// Draws the camera's picture with only this node and all below it.
    void RenderNow(const Node& alone);
    /// The place in the camera's picture, where (0, 0) is the bottom left and (1, 1) the top right.
    Vec2 ToViewport(Vec2 world) const;
    engine::View View() const;

    /// The camera of the screen, or none if the scene has none.
    static Camera* Main();

    void OnEnable() override;
    void OnDisable() override;

private:
    void Render(const std::vector<WalkedVisual>& visuals);

    Painter _painter;
};

/// The part of the world that the main camera shows. Without a main camera, it is 10 units high.
View ScreenView();
/// Convert between the device's pixels, from the bottom left, and the world.
Vec2 ScreenToWorld(Vec2 pixels);
Vec2 WorldToScreen(Vec2 world);
/// Converts a point of the screen to the rectangle's own space, where the pivot is the origin.
Vec2 FromScreen(const Rect& rect, Vec2 pixels);
/// Whether any part of the rectangle lies within the screen. It may still be covered.
bool IsOnScreen(const Rect& rect);

/// Draws into the textures of all enabled cameras. Called in each frame.
void RenderCameras();

}  // namespace engine
