#pragma once

#include "gameplay/board/GameBoard.h"
#include "gameplay/records/LevelDataDummy.h"
#include "platform/ads/AdsManager.h"
#include "screens/win/WinScreenController.h"
#include "tests/screens/GameServices.h"

namespace screens {

/// The win screen over a solved board, with ads as they are on a desktop.
struct WonLevel : GameServices {
    explicit WonLevel(const engine::TestApp::Options& options = {}) : GameServices(options) {
        Ads = &Services->Bind<platform::IAdsManager>(std::make_unique<platform::AdsManager>());
        App.Run(1);
        const auto game = engine::ReadTemplate("<Node name='game'><Rect/><CanvasScaler/><Canvas "
                                               "order='-1'/><Node name='board' from='game/board'>"
                                               "<Rect anchors='0 0.5 1 0.5' size='0 640'/></Node></Node>",
            "test");
        Board = engine::Instantiate(**game).Below<gameplay::GameBoard>();
        App.Step();
        auto& save = Saves.GetManager(gameplay::GameMode::Default);
        save.Init("777", gameplay::LevelDataDummy(gameplay::LevelDifficulty::Easy), 3);
        Board->InitializeWithLevelData(std::make_shared<gameplay::LevelPlay>(save));
        App.Run(4);
    }
    void Win() { Windows->Open<WinScreenController>(Board->ResetArrowsAndGetTexture()); }

    platform::IAdsManager* Ads = nullptr;
    gameplay::GameBoard* Board = nullptr;
};

}  // namespace screens
