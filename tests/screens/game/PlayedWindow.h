#pragma once

#include "engine/device/Device.h"
#include "gameplay/HapticController.h"
#include "gameplay/board/GameController.h"
#include "gameplay/records/LevelDataDummy.h"
#include "gameplay/records/UserProfileManager.h"
#include "screens/game/GameWindowController.h"
#include "services/ads/OnProgressInterManager.h"
#include "services/analytics/GameAnalyticsController.h"
#include "services/analytics/GameAnalyticsTimeController.h"
#include "services/analytics/ScreenTracker.h"
#include "tests/screens/GameServices.h"
#include "ui/kit/QuellBoosterButton.h"
#include "ui/kit/QuellToggleButton.h"

#include <optional>

namespace screens {

/// The game window with a level in it, and the services that the game scene has.
struct PlayedWindow : GameServices {
    struct Options {
        engine::TestApp::Options App;
        std::uint32_t LevelsCompleted = 12;
        double Wait = 5;  // seconds until the whole window has appeared
        gameplay::LevelData Level = gameplay::LevelDataDummy(gameplay::LevelDifficulty::Easy);
    };
    PlayedWindow() : PlayedWindow(Options()) {}
    explicit PlayedWindow(const Options& options) : GameServices(options.App) {
        Services->Bind(Settings);
        Services->Bind(Haptics);
        Services->Bind(Interstitials);
        Profile.SetLevelsCompleted(gameplay::GameMode::Default, options.LevelsCompleted);
        Settings.SetIsAdsEnabled(true);
        Modes.InPlay =
            std::make_shared<gameplay::CoreGameData>(std::make_shared<gameplay::LevelData>(options.Level));
        Rules.emplace(Storage, Modes, Profile, Save, Time, Haptics);
        Analytics.emplace(Save, Screens, Modes, Profile, Time, *Rules);
        Services->Bind(Save);
        Services->Bind(*Rules);
        Services->Bind(*Analytics);
        Services->Bind(Seconds);
        Window = Windows->Open<GameWindowController>(Modes.InPlay);
        App.Run(options.Wait);
    }
    ~PlayedWindow() { Windows->Unload(); }

    GameWindowView& View() { return *Windows->GetView<GameWindowView>(); }
    gameplay::GameBoard& Board() { return View().Board(); }
    ui::QuellBoosterButton& Hint() { return *View().GetNode().Below<ui::QuellBoosterButton>(); }
    ui::QuellToggleButton& GridToggle() { return *View().GetNode().Below<ui::QuellToggleButton>(); }
    void TapArrow(int arrow) {
        App.Tap(Board().ScreenPointOf(Board().Rules()->Dots(arrow)[0]) / engine::Device().Scale());
    }
    /// Finds an arrow that can leave, or a blocked arrow that hasn't been tapped yet. -1: there is none.
    int Find(bool isFree) {
        const gameplay::ReleaseRules& rules = *Board().Rules();
        for (int arrow = 0; arrow < rules.ArrowCount(); ++arrow) {
            const auto state = Save.Model()->Arrows[arrow].State;
            if (rules.IsOnField(arrow) && rules.FindBlocker(arrow).has_value() != isFree &&
                state != gameplay::ArrowState::Mistake) {
                return arrow;
            }
        }
        return -1;
    }

    gameplay::UserProfileManager Settings{Storage};
    gameplay::GameSaveDataManager& Save = Saves.GetManager(gameplay::GameMode::Default);
    gameplay::GameTimeDataManager& Time = Saves.GetTimeManager(gameplay::GameMode::Default);
    gameplay::HapticController Haptics{Settings};
    services::OnProgressInterManager Interstitials;
    services::ScreenTracker Screens;
    std::optional<gameplay::GameController> Rules;
    std::optional<services::GameAnalyticsController> Analytics;
    services::GameAnalyticsTimeController Seconds{Save, Time, AppController};
    GameWindowController* Window = nullptr;
};

}  // namespace screens
