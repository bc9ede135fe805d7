#include "core/RegisterTypes.h"
#include "engine/debug/TestApp.h"
#include "engine/layout/CanvasScaler.h"
#include "engine/scene/Scenes.h"
#include "gallery/ui/PagesGallery.h"
#include "tools/bench/Benches.h"
#include "ui/RegisterTypes.h"

#include <cmath>

namespace tools {

namespace {

/// One frame of a list that scrolls up and down by 20 units, so that rows appear and vanish all the time.
double MillisecondsAFrame(int rows) {
    engine::TestApp app;
    core::RegisterTypes();
    ui::RegisterTypes();
    engine::Node& screen = engine::Scenes().Top().Add("screen");
    screen.Add<engine::Rect>();
    screen.Add<engine::CanvasScaler>();
    auto& list =
        *engine::Instantiate(*engine::FindTemplate("gallery/long_list"), &screen).Get<ui::RecyclingList>();
    app.Step();
    gallery::GalleryRows source(rows);
    list.SetSource(&source);
    engine::Rect& content = *list.Get<engine::ScrollView>()->Content;
    int frame = 0;
    const auto step = [&] {
        content.Pos.Y = 200 * (1 - std::cos(static_cast<float>(frame++) / 10));
        app.Step();
    };
    for (int i = 0; i < 100; ++i) step();
    const double seconds = SecondsOf(step, 500);
    list.SetSource(nullptr);
    return seconds * 1e3;
}

}  // namespace

/// Compares what a long list on the screen costs with a short one.
void BenchLists() {
    const double few = MillisecondsAFrame(20), many = MillisecondsAFrame(10'000);
    Figure("list_of_20_rows", few, "ms/frame");
    Figure("list_of_10000_rows", many, "ms/frame");
    Figure("long_list_to_short", many / few, "times");
}

}  // namespace tools
