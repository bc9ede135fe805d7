#include "engine/assets/Assets.h"
#include "engine/data/Paths.h"
#include "engine/debug/TestApp.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Image.h"
#include "engine/draw/MeshView.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Screen.h"
#include "engine/layout/CanvasScaler.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

class Gradient final : public MeshEffect {
public:
    void Modify(MeshBuilder& mesh) override {
        const Color top = *Color::FromHex("#C8F0DB"), bottom = *Color::FromHex("#8FDDB9");
        for (Vertex& vertex : mesh.Vertices) vertex.Color = Lerp(bottom, top, vertex.Uv0.W);
    }
};

// A slanted cross far away from the interface, drawn with four samples a pixel.
void ShowBoard(Node& gallery) {
    auto mesh = std::make_shared<Mesh>();
    mesh->Positions = {
        {-4, -3.6f}, {-3.6f, -4}, {4, 3.6f}, {3.6f, 4}, {-4, 3.6f}, {-3.6f, 4}, {4, -3.6f}, {3.6f, -4}};
    mesh->Colors.assign(8, *Color::FromHex("#051242"));
    mesh->Indices = {0, 1, 2, 2, 3, 0, 4, 5, 6, 6, 7, 4};
    mesh->Changed();
    Node& board = Scenes().Top().Add("board");
    board.SetPosition({10000, 0, 0});
    board.Add<MeshView>().Mesh = mesh;
    Camera& camera = board.Add<Camera>();
    camera.ClearColor = *Color::FromHex("#FFFFFF");
    camera.Target = RenderTexture::Make(480, 480, {.Samples = 4});
    gallery.Find("rows/board")->Get<TextureImage>()->SetTexture(camera.Target);
}

/// Not a comparison: these are for people's eyes. It fails when something in them can't be built or drawn.
TEST(Gallery, IsDrawnOnEveryDevice) {
    for (const char* device : {"phone", "narrow", "tablet"}) {
        TestApp app({.Device = device});
        Paths().Shipped = FLETCH_SOURCE_DIR "/assets";
        Node& root = Scenes().Top().Add("root");
        root.Add<CanvasScaler>();
        Node& gallery = Instantiate(*Assets().Get<Template>("gallery/shapes"), &root);
        ShowBoard(gallery);
        gallery.Find("rows/gradient")->Add<Gradient>();
        app.Run(0.8);
        app.Shot(testing::TempDir() + "gallery-" + device + ".png");
        EXPECT_GT(Screen().Draws(), 5u);
        EXPECT_LT(Screen().Draws(), 60u);
    }
}

}  // namespace
}  // namespace engine
