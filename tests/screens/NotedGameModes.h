#pragma once

#include "engine/base/Format.h"
#include "services/modes/IGameModeController.h"
#include "services/modes/IGameModeStrategy.h"

#include <string>
#include <utility>

namespace screens {

/// Stands in for the game mode behind the windows, and writes down what it is asked for.
class NotedGameModes final : public services::IGameModeController, public services::IGameModeStrategy {
public:
    using Game = gameplay::IGameData;
    using Window = gameplay::ILevelWindow;

    /// What has been written down since the last call.
    std::string Told() { return std::exchange(_told, {}); }

    gameplay::GameMode ActualGameMode() const override { return gameplay::GameMode::Default; }
    services::IGameModeStrategy& Current() override { return *this; }
    void RegisterGameModeProvider(gameplay::GameMode, StrategyProvider) override {}
    void UnregisterGameModeProvider(gameplay::GameMode) override {}
    engine::Result<void> RequestGameStart(
        std::shared_ptr<Game> game, bool clearData, std::string_view interstitialPlacement) override {
        InPlay = game;
        _told += engine::Format("start {0} {1} {2};",
            game->LevelName(),
            clearData ? "afresh" : "as saved",
            interstitialPlacement);
        return {};
    }
    void OnLevelStarted(std::shared_ptr<Game>, Window&) override { _told += "started;"; }
    std::string GetLevelTitle() override { return "Level 13"; }
    engine::TextKey GetLevelSubtitleKey() override { return "game_screen_difficulty_normal"_text; }
    void OnGameScreenBackClick(Game&) override { _told += "back;"; }
    services::ResultLook GetResultLook() override {
        services::ResultLook look = Look;
        if (look.Buttons.empty()) {
            look.Buttons = {{services::WinScreenButtonType::Next, [this] { _told += "next;"; }},
                {services::WinScreenButtonType::Main, [this] { _told += "main;"; }}};
        }
        return look;
    }
    services::ResultLook Look;  // of the next win screen; without buttons it gets the two from above
    void OnWinScreenOpened() override { _told += "opened;"; }

    std::shared_ptr<Game> InPlay;
    std::shared_ptr<Game> CurrentGame() const override { return InPlay; }
    void OnProgressChanged(Game&, float) override {}
    void OnLevelCompleted(Game&, Window&) override { _told += "completed;"; }
    void OnLevelFailed(Game&, Window&) override { _told += "failed;"; }
    void OpenWinScreen(std::shared_ptr<Game>, gameplay::WinPicture) override { _told += "won;"; }

private:
    std::string _told;
};

}  // namespace screens
