#pragma once

#include "engine/base/Format.h"
#include "engine/device/Device.h"
#include "gameplay/TestAppController.h"
#include "gameplay/board/GameController.h"
#include "gameplay/records/GameProfileManager.h"
#include "gameplay/records/GameSaveRegistry.h"
#include "gameplay/records/LevelDataDummy.h"
#include "gameplay/records/UserProfileManager.h"
#include "platform/RegisterTypes.h"
#include "screens/ScreenTest.h"
#include "screens/game/GameWindowController.h"
#include "services/RegisterTypes.h"
#include "services/ads/OnProgressInterManager.h"
#include "services/analytics/GameAnalyticsController.h"
#include "services/analytics/ScreenTracker.h"
#include "services/haptics/HapticController.h"
#include "services/modes/IGameModeController.h"
#include "services/sound/SoundManager.h"
#include "ui/sound/PlaybackController.h"
#include "ui/sound/SoundSettings.h"

#include <memory>
#include <optional>
#include <string>

namespace screens {

/// The game window on a device, with a level in it and the services that the game scene has. It stands in for
/// the game mode and writes down what that one is told.
class PlayedWindow final : public services::IGameModeController {
public:
    struct Options {
        engine::TestApp::Options App;
        std::uint32_t LevelsCompleted = 12;
        gameplay::LevelData Level = gameplay::LevelDataDummy(gameplay::LevelDifficulty::Easy);
        std::string Theme = "day";
        double Wait = 5;  // until it takes touches
    };
    PlayedWindow() : PlayedWindow(Options()) {}
    explicit PlayedWindow(const Options& options) : Screen(options.App) {
        services::RegisterTypes();
        platform::RegisterTypes();
        platform::StartPlatform();
        ui::Themes().ShowTheme(options.Theme);
        ui::Playback().AddSettings(engine::Assets().Get<ui::SoundEngineSettingsScriptable>("sounds/game"));
        engine::Instantiate(*engine::FindTemplate("scenes/input_locker"));
        auto& services = *Screen.Services;
        services.Bind<platform::IQuellAppController>(Device);
        services.Bind(Profile);
        services.Bind(Settings);
        services.Bind<services::IGameModeController>(*this);
        services.Bind(Sounds);
        services.Bind(Haptics);
        services.Bind(Interstitials);
        Profile.SetLevelsCompleted(gameplay::GameMode::Default, options.LevelsCompleted);
        Settings.SetIsAdsEnabled(true);
        Game = std::make_shared<gameplay::CoreGameData>(std::make_shared<gameplay::LevelData>(options.Level));
        Rules.emplace(*this, Profile, Save, Time);
        Analytics.emplace(Save, Screens, *this, Profile, Time, *Rules);
        services.Bind(Save);
        services.Bind(*Rules);
        services.Bind(*Analytics);
        Window = Screen.Windows->Open<GameWindowController>(Game);
        App().Run(options.Wait);
    }

    ~PlayedWindow() { Screen.Windows->Unload(); }

    engine::TestApp& App() { return Screen.App; }
    GameWindowView& View() { return *Screen.Windows->GetView<GameWindowView>(); }
    gameplay::GameBoard& Board() { return View().Board(); }
    void TapArrow(int arrow) {
        App().Tap(Board().ScreenPointOf(Board().Rules()->Dots(arrow)[0]) / engine::Device().Scale());
    }
    /// One that is free, or one that isn't.
    int Find(bool isFree) {
        for (int arrow = 0; arrow < Board().Rules()->ArrowCount(); ++arrow) {
            if (Board().Rules()->IsOnField(arrow) && !Board().Rules()->FindBlocker(arrow) == isFree &&
                Save.Model()->Arrows[static_cast<std::size_t>(arrow)].State !=
                    gameplay::ArrowState::Mistake) {
                return arrow;
            }
        }
        return -1;
    }
    /// What has been written down since the last call.
    std::string Told() { return std::exchange(_told, {}); }

    ScreenApp Screen;
    gameplay::TestAppController Device;
    core::LocalStorage Storage;
    gameplay::GameProfileManager Profile{Storage};
    gameplay::UserProfileManager Settings{Storage};
    gameplay::GameSaveRegistry Saves{Storage};
    gameplay::GameSaveDataManager& Save = Saves.GetManager(gameplay::GameMode::Default);
    gameplay::GameTimeDataManager& Time = Saves.GetTimeManager(gameplay::GameMode::Default);
    services::SoundManager Sounds;
    services::HapticController Haptics{Settings};
    services::OnProgressInterManager Interstitials;
    services::ScreenTracker Screens;
    std::shared_ptr<gameplay::IGameData> Game;
    std::optional<gameplay::GameController> Rules;
    std::optional<services::GameAnalyticsController> Analytics;
    GameWindowController* Window = nullptr;

    // ---- The game mode
    std::shared_ptr<gameplay::IGameData> CurrentGame() const override { return Game; }
    void OnProgressChanged(gameplay::IGameData&, float) override {}
    void OnLevelCompleted(gameplay::IGameData&, gameplay::ILevelWindow&) override { _told += "completed "; }
    void OnLevelFailed(gameplay::IGameData&, gameplay::ILevelWindow&) override { _told += "failed "; }
    void OpenWinScreen(std::shared_ptr<gameplay::IGameData>, gameplay::WinPicture) override {
        _told += "won ";
    }
    gameplay::GameMode ActualGameMode() const override { return gameplay::GameMode::Default; }
    void RequestGameStart(std::shared_ptr<gameplay::IGameData>, bool, std::string_view) override {}
    void OnLevelStarted(gameplay::IGameData&, gameplay::ILevelWindow&) override { _told += "started "; }
    std::string GetLevelTitle() override {
        const auto& texts = *core::ProjectContext::GetInstance<core::LocalizationController>();
        return engine::Format(texts.GetValueByKey("game_screen_level_nr"),
            std::to_string(Profile.GetLevelsCompleted(gameplay::GameMode::Default) + 1));
    }
    std::string GetLevelSubtitleKey() override { return "game_screen_difficulty_normal"; }
    void OnGameScreenBackClick(gameplay::IGameData&) override { _told += "back "; }
    std::map<services::WinScreenButtonType, std::function<void()>> GetWinScreenButtonsConfig() override {
        return {};
    }
    std::vector<services::WidgetData> GetWinScreenWidgets() override { return {}; }
    void OnWinScreenOpened() override {}
    void OpenMainScreen() override {}

private:
    std::string _told;
};

}  // namespace screens
