/*
 * Plays the gallery's page of controls with taps and drags at the places where its nodes are seen.
 * Each case starts its own app, builds the page below a scaled root and may mirror it. Then it
 * taps buttons, drags the list and pulls the slider, in that order on the same page.
 */
#include "engine/assets/Assets.h"
#include "engine/debug/TestApp.h"
#include "engine/input/Button.h"
#include "engine/input/Slider.h"
#include "engine/layout/CanvasScaler.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"

#include <gtest/gtest.h>

#include <cstdlib>

namespace engine {
namespace {

/// The gallery's page of controls, played upright, sideways, and mirrored.
/// With FLETCH_PICTURES=FOLDER each case leaves its picture there.
TEST(Controls, AreUsedWhereTheyAreSeen) {
    const struct {
        const char* Device;
        bool IsLandscape, IsMirrored;
    } cases[] = {
        {"phone", false, false}, {"phone", false, true}, {"tablet", true, false}, {"narrow", false, true}};
    for (const auto& [device, isLandscape, isMirrored] : cases) {
        // Also names the picture, so each case needs a name of its own: "tablet-wide" or
        // "phone-mirrored", for example.
        const std::string name =
            std::string(device) + (isLandscape ? "-wide" : "") + (isMirrored ? "-mirrored" : "");
        SCOPED_TRACE(name);
        TestApp app({.Device = device, .IsLandscape = isLandscape});
        Node& root = Scenes().Top().Add("root");
        root.Add<CanvasScaler>();
        Node& page = Instantiate(*Assets().Get<Template>("gallery/controls"), &root);
        if (isMirrored) page.Scale.X = -1;
        std::string clicks;
        for (Button* button : page.AllBelow<Button>()) {
            // Notes the node's own name, not its path: a tap on "popup/buttons/leave" adds "leave
            // ". The text thus shows the order too, and any click too many.
            button->OnClick.Add(*button, [&clicks, button] { clicks += button->GetNode().Name + " "; });
        }
        app.Step();
        for (const char* cell : {"cells/a", "cells/e", "popup/buttons/leave"}) app.Tap(cell);
        EXPECT_EQ(clicks, "a e leave ");

        const Vec2 list = MiddleOf(*page.Find("list"));
        const float lines = MiddleOf(*page.Find("list/lines")).Y;
        app.Drag(list - Vec2{0, 20}, list + Vec2{0, 20});
        // The finger moves by 40, but the lines need to follow by just over 10, so the exact
        // distance is left open.
        EXPECT_GT(MiddleOf(*page.Find("list/lines")).Y, lines + 10);

        const Vec2 slider = MiddleOf(*page.Find("slider"));
        // On a mirrored page the slider grows to the left, so the drag turns round. It is long
        // enough to reach the end, where the value must be exactly 1.
        app.Drag(slider, slider + Vec2{isMirrored ? -700.0f : 700.0f, 0});
        EXPECT_EQ(page.Below<Slider>()->Value(), 1);
        if (const char* folder = std::getenv("FLETCH_PICTURES"))
            app.Shot(std::string(folder) + "/" + name + ".png");
    }
}

}  // namespace
}  // namespace engine
