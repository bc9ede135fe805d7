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
    void RequestGameStart(std::shared_ptr<gameplay::IGameData> game,
        bool clearData,
        std::string_view interstitialPlacement) override {
        _told += engine::Format("start {0} {1} {2};",
            game->LevelName(),
            clearData ? "afresh" : "as saved",
            interstitialPlacement);
    }
    void OnLevelStarted(gameplay::IGameData&, gameplay::ILevelWindow&) override {}
    std::string GetLevelTitle() override { return {}; }
    std::string GetLevelSubtitleKey() override { return {}; }
    void OnGameScreenBackClick(gameplay::IGameData&) override {}
    std::map<services::WinScreenButtonType, std::function<void()>> GetWinScreenButtonsConfig() override {
        return {{services::WinScreenButtonType::Next, [this] { _told += "next;"; }},
            {services::WinScreenButtonType::Main, [this] { _told += "main;"; }}};
    }
    std::vector<services::WidgetData> GetWinScreenWidgets() override { return {}; }
    void OnWinScreenOpened() override { _told += "opened;"; }
    void OpenMainScreen() override { _told += "menu;"; }

    std::shared_ptr<gameplay::IGameData> CurrentGame() const override { return nullptr; }
    void OnProgressChanged(gameplay::IGameData&, float) override {}
    void OnLevelCompleted(gameplay::IGameData&, gameplay::ILevelWindow&) override {}
    void OnLevelFailed(gameplay::IGameData&, gameplay::ILevelWindow&) override {}
    void OpenWinScreen(std::shared_ptr<gameplay::IGameData>, gameplay::WinPicture) override {}

private:
    std::string _told;
};

}  // namespace screens
