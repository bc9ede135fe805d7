#include "gallery/ui/EngineGallery.h"

#include "engine/draw/Camera.h"
#include "engine/draw/MeshView.h"
#include "engine/draw/RenderTexture.h"
#include "engine/scene/Scenes.h"

#include <algorithm>

namespace gallery {

void EngineGallery::Fields(engine::Visitor& visit) {
    VISIT(_pages, _buttons, _film, _soundButton, _voice);
}

void EngineGallery::OnCreate() {
    for (std::size_t i = 0; i < _buttons.size(); ++i) {
        _buttons[i]->OnClick.Add(*this, [this, i] { Show(i); });
    }
    _soundButton->OnClick.Add(*this, [this] { _voice->Play(); });
    FilmCross();
    Show(0);
}

void EngineGallery::Show(std::size_t page) {
    for (std::size_t i = 0; i < _pages.size(); ++i) _pages[i]->SetActive(i == page);
}

// Makes a slanted cross with smooth edges, far away from the interface, and a camera that films it.
void EngineGallery::FilmCross() {
    const auto mesh = std::make_shared<engine::Mesh>();
    mesh->IsSmooth = true;
    const std::uint32_t ink = engine::Color::FromHex("#051242")->ToBytes();
    for (const engine::Vec2 direction : {engine::Vec2{1, 1}, engine::Vec2{1, -1}}) {
        const engine::Vec2 end = direction * 3.8f, side = engine::Vec2{-direction.Y, direction.X} * 0.2f;
        const auto first = static_cast<std::uint32_t>(mesh->Corners.size());
        for (const auto& [middle, way] : {std::pair{end, side}, {end, -side}, {-end, -side}, {-end, side}}) {
            mesh->Corners.push_back({middle + way, ink, way, side.Length()});
        }
        for (const std::uint32_t corner : {0, 1, 2, 2, 3, 0}) mesh->Indices.push_back(first + corner);
    }
    mesh->Changed();
    engine::Node& cross = engine::Scenes().Top().Add("cross");
    cross.SetPosition({10000, 0});
    cross.Add<engine::MeshView>().Mesh = mesh;
    engine::Camera& camera = cross.Add<engine::Camera>();
    camera.ClearColor = engine::Color::White();
    camera.Target = engine::RenderTexture::Make(480, 480);
    _film->SetTexture(camera.Target);
}

void GalleryGradient::Fields(engine::Visitor& visit) {
    VISIT(_top, _bottom);
}

void GalleryGradient::Modify(engine::MeshBuilder& mesh) {
    const auto lower = [](const engine::Vertex& a, const engine::Vertex& b) {
        return a.Position.Y < b.Position.Y;
    };
    const auto [low, high] = std::ranges::minmax_element(mesh.Vertices, lower);
    if (low == mesh.Vertices.end() || low->Position.Y == high->Position.Y) return;
    const float from = low->Position.Y, span = high->Position.Y - from;
    for (engine::Vertex& vertex : mesh.Vertices) {
        vertex.Color = vertex.Color * engine::Lerp(_bottom, _top, (vertex.Position.Y - from) / span);
    }
}

}  // namespace gallery
