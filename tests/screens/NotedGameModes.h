#pragma once

#include "engine/base/Format.h"
#include "services/modes/IGameModeController.h"

#include <string>
#include <utility>

namespace screens {

/// Stands in for the game mode behind the windows, and writes down what it is asked for.
class NotedGameModes final : public services::IGameModeController {
public:
    /// What has been written down since the last call.
    std::string Told() { return std::exchange(_told, {}); }

    gameplay::GameMode ActualGameMode() const override { return gameplay::GameMode::Default; }
    engine::Result<void> RequestGameStart(std::shared_ptr<gameplay::IGameData> game,
        bool clearData,
        std::string_view interstitialPlacement) override {
        Game = game;
        _told += engine::Format("start {0} {1} {2};",
            game->LevelName(),
            clearData ? "afresh" : "as saved",
            interstitialPlacement);
        return {};
    }
    void OnLevelStarted(gameplay::IGameData&, gameplay::ILevelWindow&) override { _told += "started;"; }
    std::string GetLevelTitle() override { return "Level 13"; }
    std::string GetLevelSubtitleKey() override { return "game_screen_difficulty_normal"; }
    void OnGameScreenBackClick(gameplay::IGameData&) override { _told += "back;"; }
    std::map<services::WinScreenButtonType, std::function<void()>> GetWinScreenButtonsConfig() override {
        return {{services::WinScreenButtonType::Next, [this] { _told += "next;"; }},
            {services::WinScreenButtonType::Main, [this] { _told += "main;"; }}};
    }
    std::vector<services::WidgetData> GetWinScreenWidgets() override { return {}; }
    void OnWinScreenOpened() override { _told += "opened;"; }
    void OpenMainScreen() override { _told += "menu;"; }

    std::shared_ptr<gameplay::IGameData> Game;  // the level in play
    std::shared_ptr<gameplay::IGameData> CurrentGame() const override { return Game; }
    void OnProgressChanged(gameplay::IGameData&, float) override {}
    void OnLevelCompleted(gameplay::IGameData&, gameplay::ILevelWindow&) override { _told += "completed;"; }
    void OnLevelFailed(gameplay::IGameData&, gameplay::ILevelWindow&) override { _told += "failed;"; }
    void OpenWinScreen(std::shared_ptr<gameplay::IGameData>, gameplay::WinPicture) override {
        _told += "won;";
    }

private:
    std::string _told;
};

}  // namespace screens
