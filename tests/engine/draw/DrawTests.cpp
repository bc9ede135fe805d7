#include "engine/assets/Assets.h"
#include "engine/data/Paths.h"
#include "engine/debug/Screenshot.h"
#include "engine/debug/TestApp.h"
#include "engine/device/Device.h"
#include "engine/draw/Image.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Draw, Gallery) {
    TestApp app;
    Paths().Shipped = FLETCH_SOURCE_DIR "/assets";
    Node& root = Scenes().Top().Add("root");
    const Vec2 size = Device().Size() / Device().Scale();
    root.Add<Rect>().SizeDelta = size;
    root.Scale = Vec3{1, 1, 1} * (10 / size.Y);
    Instantiate(*Assets().Get<Template>("gallery/shapes"), &root);
    app.Step();
    app.Shot("/tmp/draw-gallery.png");
}

}  // namespace
}  // namespace engine
