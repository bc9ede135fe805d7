#include "gameplay/render/LevelPicture.h"

#include "engine/debug/Screenshot.h"
#include "engine/debug/TestApp.h"
#include "engine/draw/RenderTexture.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "gameplay/RegisterTypes.h"
#include "tests/gameplay/MakeLevel.h"

#include <gtest/gtest.h>

#include <set>

namespace gameplay {
namespace {

TEST(LevelPicture, ShowsTheWholeBoardAndIsDrawnOnce) {
    engine::TestApp app;
    RegisterTypes();
    const auto screen =
        engine::ReadTemplate("<Node><Rect/><CanvasScaler/><Canvas/><Image color='#000000'/>"
                             "<Node name='a'><Rect size='100 100'/><TextureImage/><LevelPicture/></Node>"
                             "<Node name='b'><Rect size='100 100' pos='0 -200'/><TextureImage/>"
                             "<LevelPicture/></Node></Node>",
            "test");
    engine::Node& node = engine::Instantiate(**screen);
    // One arrow along each side of the field.
    const LevelData level =
        MakeLevel(5, 5, {{1, 1, 5, 1}, {5, 2, 5, 5}, {4, 5, 1, 5}, {1, 4, 1, 2}, {9, 9, 9, 12}});
    for (const char* name : {"a", "b"}) node.Find(name)->Get<LevelPicture>()->Show(level);
    app.Step();
    const auto texture = [&](const char* name) {
        return node.Find(name)->Get<engine::TextureImage>()->Texture;
    };
    ASSERT_NE(texture("a"), nullptr);
    EXPECT_EQ(texture("a"), texture("b")) << "the same level in the same size";

    const engine::Pixels seen = engine::TakeScreenshot();
    const auto isInk = [&](float x, float y) {  // in dots from the field's middle
        const float unit = 100.0f / 6 * engine::Device().Scale();
        const auto at = [](int size, float way) { return size / 2 + static_cast<int>(way); };
        return (seen.At(at(seen.Width, x * unit), at(seen.Height, -y * unit)) & 0xFF) > 0x80;
    };
    EXPECT_TRUE(isInk(0, 2) && isInk(2, 0) && isInk(0, -2) && isInk(-2, 0));
    EXPECT_FALSE(isInk(0, 0) || isInk(1, 1));
    EXPECT_EQ(engine::Scenes().Top().Find("level_picture"), nullptr) << "what was drawn is put away";

    node.Find("b")->Get<LevelPicture>()->Show(MakeLevel(5, 5, {{1, 1, 5, 1}}));
    EXPECT_NE(texture("a"), texture("b"));
}

TEST(LevelPicture, ManyAtOnceKeepApart) {
    engine::TestApp app;
    RegisterTypes();
    const auto screen =
        engine::ReadTemplate("<Node><Rect size='60 60'/><TextureImage/><LevelPicture/></Node>", "test");
    // Days of a calendar that all come in one frame, each with one short arrow on a line of its own.
    std::vector<std::shared_ptr<const engine::RenderTexture>> pictures;
    for (int day = 0; day < 12; ++day) {
        engine::Node& node = engine::Instantiate(**screen);
        node.Get<LevelPicture>()->Show(MakeLevel(40, 40, {{1, 1 + day, 2 + day, 1 + day}}));
        pictures.push_back(
            std::static_pointer_cast<const engine::RenderTexture>(node.Get<engine::TextureImage>()->Texture));
    }
    for (std::size_t day = 0; day < pictures.size(); ++day) {
        const engine::Pixels seen = pictures[day]->Read();
        std::set<int> rows;
        for (int y = 0; y < seen.Height; ++y) {
            for (int x = 0; x < seen.Width; ++x) {
                if ((seen.At(x, y) >> 24) > 0x20) rows.insert(y);
            }
        }
        ASSERT_FALSE(rows.empty()) << day;
        EXPECT_LT(*rows.rbegin() - *rows.begin(), seen.Height / 20) << day << " shows others, too";
    }
}

TEST(LevelPicture, LargeOnesDontPileUp) {
    engine::TestApp app;
    RegisterTypes();
    const auto screen =
        engine::ReadTemplate("<Node><Rect size='210 210'/><TextureImage/><LevelPicture/></Node>", "test");
    std::weak_ptr<const engine::Texture> first;
    for (int level = 1; level <= 5; ++level) {
        engine::Node& node = engine::Instantiate(**screen);
        node.Get<LevelPicture>()->Show(MakeLevel(5, 5, {{1, level, 5, level}}));
        if (level == 1) first = node.Get<engine::TextureImage>()->Texture;
        engine::Destroy(node);
        app.Step();
    }
    EXPECT_TRUE(first.expired());
}

}  // namespace
}  // namespace gameplay
