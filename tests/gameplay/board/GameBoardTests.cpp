#include "gameplay/board/GameBoard.h"

#include "core/RegisterTypes.h"
#include "engine/debug/TestApp.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "gameplay/RegisterTypes.h"
#include "gameplay/records/LevelDataDummy.h"

#include <gtest/gtest.h>

namespace gameplay {
namespace {

/// The fallback level on a board that fills the screen, played by touches.
class BoardTest : public testing::Test {
protected:
    void Start(const engine::TestApp::Options& options = {},
        const LevelData& level = LevelDataDummy(LevelDifficulty::Easy)) {
        _app.reset();
        _app = std::make_unique<engine::TestApp>(options);
        core::RegisterTypes();
        RegisterTypes();
        const auto canvas = engine::ReadTemplate(
            "<Node name='ui'><Rect/><CanvasScaler/><Canvas/>"
            "<Node name='sheet'><Rect anchors='0 0 1 1'/><Image/></Node>"
            "<Node name='board' from='game/board'><Rect anchors='0 0.5 1 0.5' size='0 640'/></Node></Node>",
            "test");
        ASSERT_TRUE(canvas) << canvas.Fault();
        _board = engine::Instantiate(**canvas).Below<GameBoard>();
        _app->Step();
        _board->InitializeWithLevelData(level);
        _board->Subscribe();
        _app->Run(4);
    }
    void Tap(GridIndex dot) {
        const engine::Vec2 point = _board->ScreenPointOf(dot);
        _app->Tap(point / engine::Device().Scale());
    }
    void TapArrow(int arrow) { Tap(_board->Rules()->Dots(arrow)[0]); }

    std::unique_ptr<engine::TestApp> _app;
    GameBoard* _board = nullptr;
};

TEST_F(BoardTest, TheFallbackLevelIsPlayedToItsEndByTouches) {
    for (const char* device : {"phone", "tablet"}) {
        SCOPED_TRACE(device);
        Start({.Device = device});
        _app->Shot(std::string("/tmp/board_") + device + ".png");
        int moves = 0;
        while (!_board->NoArrowsLeft() && moves < 100) {
            const auto free = _board->GetReleasableArrows();
            ASSERT_FALSE(free.empty());
            TapArrow(free[0]);
            _app->Run(0.05);
            ++moves;
        }
        EXPECT_EQ(moves, 15);
        _board->AnimateFinish();
        _app->Run(0.25);
        _app->Shot(std::string("/tmp/board_finish_") + device + ".png");
    }
}

}  // namespace
}  // namespace gameplay
