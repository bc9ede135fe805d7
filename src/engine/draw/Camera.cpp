#include "engine/draw/Camera.h"

#include "engine/base/Singletons.h"
#include "engine/device/Device.h"
#include "engine/draw/RenderTexture.h"

#include <algorithm>
#include <stdexcept>

namespace engine {

namespace {

struct EnabledCameras {
    std::vector<Camera*> All;
};

}  // namespace

void Camera::Fields(Visitor& visit) {
    VISIT(HalfHeight, ClearColor);
}

void Camera::OnEnable() {
    Singleton<EnabledCameras>().All.push_back(this);
}

void Camera::OnDisable() {
    std::erase(Singleton<EnabledCameras>().All, this);
}

Camera* Camera::Main() {
    for (Camera* camera : Singleton<EnabledCameras>().All) {
        if (!camera->Target) return camera;
    }
    return nullptr;
}

engine::View Camera::View() const {
    return {GetNode().WorldPosition(), HalfHeight, Target ? Target->Size() : Device().Size()};
}

Vec2 Camera::ToViewport(Vec2 world) const {
    const engine::View view = View();
    return view.ToPixels() * world / view.Pixels;
}

void Camera::RenderNow() {
    Render(WalkVisuals());
}

void Camera::RenderNow(const Node& alone) {
    Render(WalkVisuals(alone));
}

void Camera::Render(const std::vector<WalkedVisual>& visuals) {
    if (!Target) throw std::logic_error("this camera shows the screen, which the frame draws");
    engine::View view = View();
    view.Pixels = Target->DrawnSize();
    Batch batch(view, _painter.TakeOld());
    batch.Add(visuals);
    _painter.Paint(Target, batch.Finish(), ClearColor);
}

View ScreenView() {
    if (const Camera* camera = Camera::Main()) return camera->View();
    View view;
    view.Pixels = Device().Size();
    return view;
}

Vec2 ScreenToWorld(Vec2 pixels) {
    return ScreenView().ToPixels().Inverse() * pixels;
}

Vec2 WorldToScreen(Vec2 world) {
    return ScreenView().ToPixels() * world;
}

Vec2 FromScreen(const Rect& rect, Vec2 pixels) {
    return rect.GetNode().WorldMatrix().Inverse() * ScreenToWorld(pixels);
}

bool IsOnScreen(const Rect& rect) {
    const Vec2 screen = Device().Size();
    Vec2 min = screen, max;
    for (const Vec2 corner : rect.WorldCorners()) {
        const Vec2 at = WorldToScreen(corner);
        min = {std::min(min.X, at.X), std::min(min.Y, at.Y)};
        max = {std::max(max.X, at.X), std::max(max.Y, at.Y)};
    }
    return min.X < screen.X && min.Y < screen.Y && max.X > 0 && max.Y > 0;
}

void RenderCameras() {
    const auto cameras = Singleton<EnabledCameras>().All;
    for (Camera* camera : cameras) {
        if (camera->Target) camera->RenderNow();
    }
}

}  // namespace engine
