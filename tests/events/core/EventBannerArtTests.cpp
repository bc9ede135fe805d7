#include "events/core/ui/EventBannerArt.h"

#include "banners/RegisterTypes.h"
#include "events/core/RegisterTypes.h"
#include "tests/ui/kit/KitTest.h"

namespace events {

using EventBannerArtTest = ui::KitTest;

/// The event was locked, and its banner had one color. Now it is open.
TEST_F(EventBannerArtTest, ItsCardIsAsThePackageHasItOnceAColoredStateIsOver) {
    banners::RegisterTypes();
    RegisterTypes();
    const std::string plain, colors = R"(<item position="0"/><item position="0.5"/><item position="1"/>)";
    for (const std::string& stops : {plain, colors}) {
        const auto read =
            engine::ReadTemplate(R"(<Node>
            <EventBannerArt card="card" usual="art"><states><item name="locked" colorKey="tonal"/></states></EventBannerArt>
            <Node name="card"><Image/><Gradient angle="45"><stops>)" +
                                     stops + R"(</stops></Gradient></Node><Node name="art"/></Node>)",
                "banner");
        ASSERT_TRUE(read) << read.Fault();
        engine::Node& banner = engine::Instantiate(**read);
        for (const char* state : {"locked", "play"}) banner.Get<EventBannerArt>()->Show(state);
        const auto& card = *banner.Below<ui::Gradient>();
        EXPECT_EQ(card.Stops.size(), stops.empty() ? 0u : 3u);
        EXPECT_EQ(card.Angle, 45);
    }
}

}  // namespace events
