/*
 * Times whole frames, from the change of a scene to the finished batch, for different kinds of
 * content. Each Add function fills a root node and returns a Change that FrameOf calls before
 * every step to move things. FrameOf builds a new app for each figure, so the content of one
 * doesn't weigh on the next, and the empty scene gives the base cost to compare with.
 */
#include "engine/assets/Assets.h"
#include "engine/debug/TestApp.h"
#include "engine/draw/Batch.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Image.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/MeshView.h"
#include "engine/draw/Walk.h"
#include "engine/layout/CanvasScaler.h"
#include "engine/layout/LayoutElement.h"
#include "engine/layout/RowColumn.h"
#include "engine/scene/Scenes.h"
#include "engine/text/Label.h"
#include "tools/bench/Benches.h"

#include <cmath>
#include <functional>
#include <string>

namespace tools {

namespace {

using engine::Node;
using engine::Vec2;
using Change = std::function<void(float time)>;

/// Adds a list of 1,000 rows with 4 cells each.
Change AddNodes(Node& root) {
    // One list, 1,000 rows and 4,000 cells make 5,001 nodes. Nothing moves, so the returned change
    // is empty.
    Node& list = root.Add("list");
    list.Add<engine::Column>();
    for (int i = 0; i < 1000; ++i) {
        Node& row = list.Add("row");
        row.Add<engine::Row>();
        for (int k = 0; k < 4; ++k) row.Add("cell").Add<engine::LayoutElement>().Preferred = {75, 10};
    }
    return [](float) {};
}

/// The place of a moving object on the screen: it goes round in a small circle.
Vec2 PlaceOf(int number, float time) {
    // Places form 50 columns, 7 units apart, and rows 12 units apart. Number 125 is column 25 of
    // row 2, so its circle has the centre (5, -336).
    const auto column = static_cast<float>(number % 50), row = static_cast<float>(number / 50);
    return {column * 7 - 170 + std::sin(time), row * 12 - 360 + std::cos(time)};
}

// Adds 300 labels that stay still. Taking every tenth place puts five in a row, 70 units apart,
// over the same 60 rows that the 3,000 sprites fill.
Change AddLabels(Node& root) {
    for (int i = 0; i < 300; ++i) {
        Node& node = root.Add("label");
        node.Add<engine::Label>().Text = "Level " + std::to_string(i);
        engine::RectOf(node).Pos = PlaceOf(i * 10, 0);
        engine::RectOf(node).SetSize({80, 20});
    }
    return [](float) {};
}

// Adds 3,000 sprites that share one picture and all move in every frame. The change keeps plain
// pointers to their rects, so the nodes must live as long as it is called.
Change AddSprites(Node& root) {
    const auto sprite = engine::Assets().Get<engine::Sprite>("shapes/dot.svg");
    std::vector<engine::Rect*> rects;
    for (int i = 0; i < 3000; ++i) {
        Node& node = root.Add("sprite");
        node.Add<engine::Image>().SetSprite(sprite);
        rects.push_back(&engine::RectOf(node));
        rects.back()->SetSize({6, 6});
    }
    return [rects](float time) {
        for (std::size_t i = 0; i < rects.size(); ++i) rects[i]->Pos = PlaceOf(static_cast<int>(i), time);
    };
}

// Adds one mesh of 25,000 quads. The change shares ownership of the mesh and rewrites its corners
// in place.
Change AddMesh(Node& root) {
    const auto mesh = std::make_shared<engine::Mesh>();
    mesh->Corners.resize(100'000);
    // Every four corners make two triangles that share the diagonal from i to i + 2. The indices
    // stay the same; only positions change later.
    for (std::uint32_t i = 0; i + 3 < mesh->Corners.size(); i += 4) {
        mesh->Indices.insert(mesh->Indices.end(), {i, i + 1, i + 2, i + 2, i + 3, i});
    }
    root.Add("mesh").Add<engine::MeshView>().Mesh = mesh;
    return [mesh](float time) {
        for (std::size_t i = 0; i < mesh->Corners.size(); ++i) {
            const auto x = static_cast<float>(i % 300), y = static_cast<float>(i / 300);
            mesh->Corners[i].At = {x - 150 + time, y - 160};
        }
        // The corners were written directly, so the mesh has to be told.
        mesh->Changed();
    };
}

/// The time of a frame in milliseconds, until the list of things to draw is ready. The rest is the work of
/// the graphics card.
double FrameOf(const std::vector<Change (*)(Node&)>& parts) {
    engine::TestApp app;
    Node& root = engine::Scenes().Top().Add("root");
    root.Add<engine::CanvasScaler>();
    std::vector<Change> changes;
    for (const auto part : parts) changes.push_back(part(root));
    float time = 0;
    return 1e3 * SecondsOf(
                     [&] {
                         // Time moves on in each round, so that moving content never repeats the
                         // positions of the frame before.
                         time += 0.1f;
                         for (const Change& change : changes) change(time);
                         app.Step();
                         // The batch is built after the step, so it collects the scene as this
                         // frame has left it.
                         engine::Batch batch(engine::ScreenView());
                         batch.Add(engine::WalkVisuals());
                         Use(batch.Finish());
                     },
                     5);
}

}  // namespace

void BenchFrames() {
    Figure("frame_empty", FrameOf({}), "ms");
    Figure("frame_5000_laid_out_nodes", FrameOf({AddNodes}), "ms");
    Figure("frame_300_labels", FrameOf({AddLabels}), "ms");
    Figure("frame_3000_moving_sprites", FrameOf({AddSprites}), "ms");
    Figure("frame_mesh_of_100000_changing_vertices", FrameOf({AddMesh}), "ms");
}

}  // namespace tools
