#include "engine/debug/Gallery.h"

#include "engine/draw/Camera.h"
#include "engine/draw/MeshView.h"
#include "engine/draw/RenderTexture.h"
#include "engine/scene/Scenes.h"

#include <algorithm>

namespace engine {

void EngineGallery::Fields(Visitor& visit) {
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

// A slanted cross far away from the interface, drawn with four samples a pixel.
void EngineGallery::FilmCross() {
    const auto mesh = std::make_shared<Mesh>();
    const std::uint32_t ink = Color::FromHex("#051242")->ToBytes();
    for (const Vec2 at : {Vec2{-4, -3.6f},
             {-3.6f, -4},
             {4, 3.6f},
             {3.6f, 4},
             {-4, 3.6f},
             {-3.6f, 4},
             {4, -3.6f},
             {3.6f, -4}}) {
        mesh->Corners.push_back({at, ink});
    }
    mesh->Indices = {0, 1, 2, 2, 3, 0, 4, 5, 6, 6, 7, 4};
    mesh->Changed();
    Node& cross = Scenes().Top().Add("cross");
    cross.SetPosition({10000, 0, 0});
    cross.Add<MeshView>().Mesh = mesh;
    Camera& camera = cross.Add<Camera>();
    camera.ClearColor = Color::White();
    camera.Target = RenderTexture::Make(480, 480, {.Samples = 4});
    _film->SetTexture(camera.Target);
}

void GalleryGradient::Fields(Visitor& visit) {
    VISIT(_top, _bottom);
}

void GalleryGradient::Modify(MeshBuilder& mesh) {
    const auto lower = [](const Vertex& a, const Vertex& b) { return a.Position.Y < b.Position.Y; };
    const auto [low, high] = std::minmax_element(mesh.Vertices.begin(), mesh.Vertices.end(), lower);
    if (low == mesh.Vertices.end() || low->Position.Y == high->Position.Y) return;
    const float from = low->Position.Y, span = high->Position.Y - from;
    for (Vertex& vertex : mesh.Vertices) {
        vertex.Color = vertex.Color * Lerp(_bottom, _top, (vertex.Position.Y - from) / span);
    }
}

}  // namespace engine
