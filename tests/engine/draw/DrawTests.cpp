#include "engine/assets/Assets.h"
#include "engine/data/Paths.h"
#include "engine/debug/Screenshot.h"
#include "engine/debug/TestApp.h"
#include "engine/draw/Image.h"
#include "engine/layout/CanvasScaler.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Draw, Gallery) {
    TestApp app;
    Paths().Shipped = FLETCH_SOURCE_DIR "/assets";
    Node& root = Scenes().Top().Add("root");
    root.Add<CanvasScaler>();
    Instantiate(*Assets().Get<Template>("gallery/shapes"), &root);
    app.Step();
    app.Shot("/tmp/draw-gallery.png");
}

}  // namespace
}  // namespace engine
