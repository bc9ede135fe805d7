#include "engine/debug/Gallery.h"

#include "engine/assets/Assets.h"
#include "engine/debug/TestApp.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Scenes.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <string>

namespace engine {
namespace {

/// Not a comparison: it fails when something can't be built or drawn. Who wants to look names a folder in
/// FLETCH_PICTURES.
TEST(Gallery, IsDrawnOnEveryDevice) {
    const char* pictures = std::getenv("FLETCH_PICTURES");
    for (const char* device : {"phone", "narrow", "tablet"}) {
        TestApp app({.Device = device});
        Scenes().Load("gallery/engine_gallery");
        app.Run(0.8);
        for (const char* page : {"shapes", "controls", "texts"}) {
            app.Tap(std::string("tabs/") + page);
            app.Run(0.2);
            app.Shot((pictures ? pictures : app.Data()) + "/gallery-" + device + "-" + page + ".png");
            EXPECT_GT(Screen().Draws(), 5u);
            EXPECT_LT(Screen().Draws(), 60u);
        }
    }
}

}  // namespace
}  // namespace engine
