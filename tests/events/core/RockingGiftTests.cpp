#include "events/core/ui/RockingGift.h"

#include "banners/RegisterTypes.h"
#include "events/core/RegisterTypes.h"
#include "tests/ui/kit/KitTest.h"

namespace events {

using RockingGiftTest = ui::KitTest;

TEST_F(RockingGiftTest, SwingsAsItsTemplateSays) {
    banners::RegisterTypes();
    RegisterTypes();
    const auto read = engine::ReadTemplate(R"(<Node><RockingGift startAngle="5" targetAngle="20" delay="1"
        duration="0.5" cycles="2" curve="linear"/></Node>)",
        "gift");
    ASSERT_TRUE(read) << read.Fault();
    engine::Node& gift = engine::Instantiate(**read);
    const auto swings = [&] {
        std::vector<int> angles;
        _app.Run(1);
        for (int i = 0; i < 4; ++i, _app.Run(0.5))
            angles.push_back(static_cast<int>(std::lround(gift.Rotation)));
        return angles;
    };
    EXPECT_EQ(swings(), (std::vector{5, -20, 20, 5}));
    gift.Get<RockingGift>()->SetStartAngle(-3);
    EXPECT_EQ(swings(), (std::vector{-3, 20, -20, -3})) << "it first swings over the middle";
    gift.SetActive(false);
    EXPECT_EQ(gift.Rotation, -3);
}

}  // namespace events
